import { config } from '@/core/config'
import { baseinfoService } from '@/services/baseinfoService'
import { BaseInfoEditor } from '../BaseInfoEditor'

export interface Store {
  /** None for a store that was never saved. */
  sid: number | null
  code: string
  fullname: string
  dutyofficer: string
  tel: string
  address: string
  memo?: string
  /** Set: deleted. */
  flag: number
  /** A folder of the store tree: neither deleted nor restored here. */
  isparent?: number | boolean
}

/** Adds a store; changes, deletes or restores one. */
export class StockEditor extends BaseInfoEditor<Store> {
  override bastype = 'store'
  override noun = '仓库'
  override values: Store = { sid: null, code: '', fullname: '', dutyofficer: '', tel: '', address: '', flag: 0 }

  override getNewCode() {
    return super.getNewCode({ data: { parentid: '', parentfullname: '', root: '' }, nofilter: true }, blank => ({ ...blank, flag: 0 }))
  }

  /** The name is all that a store needs. */
  save() {
    return this.exclusive('save', async () => {
      if (!await this.isReady()) return
      const { fullname, sid } = this.values
      if (!fullname) return this.showMessage('仓库名称不能为空')
      const { data } = await baseinfoService.checknamerepeat({ fullname, bastype: this.bastype, sid: sid || 0 })
      // The operator may want the name in spite of the other store.
      if (data?.isrepeat && !await this.showConfirm('名称重复，是否继续？', '')) return
      const stored = await this.store(this.values, { nofilter: true })
      if (this.pagetype === 'add') config.getErpCfg(true)
      this.finishWith('保存成功', { type: 'edit', data: stored.data })
    })
  }

  /** Whether there are several stores stands in the company's configuration. */
  override onEnableSet() {
    config.getErpCfg(true)
  }
}
