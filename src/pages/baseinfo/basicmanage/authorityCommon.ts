import { RecordPageBase } from '@/base/RecordPageBase'
import { showToast } from '@/platform/feedback'
import type { PageQuery } from '@/platform/pages'
import { ApiResult } from '@/services/ApiResult'
import { baseinfoService } from '@/services/baseinfoService'
import { Request } from '@/services/request'
import { StoreQueue } from '@/services/StoreQueue'
import { entriesOf, isWhole, type Operation, type PowerEntry, type PowerMenu, type PowerNode } from './powerMenus'

/** Outlives the page: changes that wait on a slow line are saved after it was left, and before the next visit loads the powers. */
const saving = new StoreQueue()

/** The powers of a post under one menu. Each tap is saved at once. */
export class AuthorityCommon extends RecordPageBase {
  menu: PowerMenu = { menuid: 0, title: '', checked: false, children: [] }

  override onLoad(query?: PageQuery) {
    super.onLoad(query)
    this.menu = this._request_params.data ?? this.menu
    const { title } = this.menu
    this.title = title + (title.includes('权限') ? '设置' : '权限设置')
    void this.loadHeld()
  }

  /** Ticks exactly what the post may do. The menu comes from the opener, with the ticks of an earlier visit. */
  private loadHeld() {
    const { menuid } = this.menu
    const ask = async () => {
      await saving.end
      const reply = await baseinfoService.getList<PowerNode>('QX.ERP.BLL.Cfg.RolePower.GetGridSource', { menuid, roleid: this._request_params.roleid })
      if (reply.msg) throw new ApiResult('error', reply.msg)
      return reply
    }
    return this.loadRecord(ask, (grid) => {
      const held = new Map(entriesOf(grid).map(entry => [String(entry.menuid), entry.powertypes]))
      for (const { menuid, powertypes } of this.menu.children) {
        for (const operation of powertypes) operation.checked = held.get(String(menuid))?.includes(operation.powertypeid) ?? false
      }
    })
  }

  toggle(entry: PowerEntry, operation: Operation) {
    const { title } = entry
    this.set([{ entry, operations: [operation] }], !operation.checked, { checktype: 'single', powertypeid: operation.powertypeid, title })
  }

  toggleEntry(entry: PowerEntry) {
    this.set([{ entry, operations: entry.powertypes }], !isWhole(entry), { checktype: 'row', title: entry.title })
  }

  toggleAll() {
    const { menu } = this
    menu.checked = !menu.checked
    this.set(menu.children.map(entry => ({ entry, operations: entry.powertypes })), menu.checked, { checktype: 'all' })
  }

  private set(changes: { entry: PowerEntry, operations: Operation[] }[], checked: boolean, kind: object) {
    const { menuid, title: menuname } = this.menu
    const change = {
      power: changes.map(({ entry: { billtype }, operations }) =>
        ({ billtype, powers: operations.map(({ powertypeid }) => ({ powertypeid, checked })) })),
      roleid: this._request_params.roleid,
      opdesc: { checked, ...kind, menuid, menuname },
    }
    for (const { operations } of changes) {
      for (const operation of operations) operation.checked = checked
    }
    this.setDataChanged(true)
    const saved = saving.add(() => this.save(change))
    void saved.then(() => saving.end === saved && this.setDataChanged(false))
  }

  /**
   * Leaving waits a moment for changes that are being saved, then asks whether to leave without them. The question
   * ends by itself once all are saved, and the page is left.
   */
  protected override async mayLeave() {
    if (this.dataChanged) await this.waitAMoment(saving.end)
    return await super.mayLeave(true) || !this.dataChanged
  }

  private async save(change: object) {
    try {
      const { msg } = await Request.store('qx.erp.bll.Cfg.RolePower.SaveRolePower', change)
      if (!msg) showToast('保存成功！')
    }
    catch (error) {
      this.showFailure(error, '保存失败')
      // The change was ticked before it was saved: show again what the post may really do.
      void this.loadHeld().then(() => this.menu.checked = this.menu.children.every(isWhole))
    }
  }
}
