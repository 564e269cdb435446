import { config } from '@/core/config'
import { baseinfoService } from '@/services/baseinfoService'
import { BaseInfoEditor } from '../BaseInfoEditor'

export interface Store {
  /** Null for a store that was never saved. */
  sid: number | null
  code: string
  fullname: string
  dutyofficer: string
  tel: string
  address: string
  memo?: string
  /** 1: deleted. */
  flag: number
  /** A category of stores, which can be neither deleted nor restored here. */
  isparent?: number | boolean
}

/** Adds a store; changes, deletes or restores one. */
export class StockEditor extends BaseInfoEditor<Store> {
  override bastype = 'store'
  override noun = '仓库'
  protected override readonly nofilter = true
  override values: Store = { sid: null, code: '', fullname: '', dutyofficer: '', tel: '', address: '', flag: 0 }

  /** The service's blank record becomes the new store. Most editors take only the code of it, which is the default. */
  override getNewCode() {
    return super.getNewCode({ data: { parentid: '', parentfullname: '', root: '' } }, blank => ({ ...blank, flag: 0 }))
  }

  /** Only the name is required. */
  save() {
    return this.exclusive('save', async () => {
      if (!await this.isReady()) return
      const { fullname, sid } = this.values
      if (!fullname) return this.showMessage('仓库名称不能为空')
      const { data } = await baseinfoService.checknamerepeat({ fullname, bastype: this.bastype, sid: sid || 0 })
      // The operator may want the name although another store has it.
      if (data?.isrepeat && !await this.showConfirm('名称重复，是否继续？', '')) return
      const stored = await this.store()
      if (this.pagetype === 'add') config.getErpCfg(true)
      this.finishWith('保存成功', { type: 'edit', data: stored.data })
    })
  }

  /** The company's configuration tells whether there are several stores. */
  override onEnableSet() {
    config.getErpCfg(true)
  }
}
