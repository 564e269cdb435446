import { RecordPageBase } from '@/base/RecordPageBase'
import type { PageQuery } from '@/platform/pages'
import { baseinfoService } from '@/services/baseinfoService'
import { menuOf, type PowerMenu, type PowerNode } from './powerMenus'

/** The menus by which the powers of a post are sorted. Each opens its powers in `authorityCommon`. */
export class AccessCommon extends RecordPageBase {
  override title = '角色权限设置'
  menus: PowerMenu[] = []

  get post(): { roleid?: number, fullname?: string } {
    return this._request_params.data ?? {}
  }

  override onLoad(query?: PageQuery) {
    super.onLoad(query)
    void this.loadRecord(
      () => baseinfoService.getList<PowerNode[]>('QX.ERP.BLL.Cfg.RolePower.GetPowerPageStructure', {}),
      nodes => this.menus = nodes.map(menuOf),
    )
  }

  openMenu(data: PowerMenu) {
    const { roleid, fullname } = this.post
    this.openView('authorityCommon', { data, roleid, fullname })
  }
}
