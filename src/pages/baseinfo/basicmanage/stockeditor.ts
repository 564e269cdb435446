import type { Row } from '@/base/BasePage'
import { EditorPageBase } from '@/base/EditorPageBase'
import { config } from '@/core/config'
import { ApiResult } from '@/services/ApiResult'
import { type BaseInfoRequest, baseinfoService } from '@/services/baseinfoService'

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
export class StockEditor extends EditorPageBase<Store> {
  override bastype = 'store'
  override noun = '仓库'
  override values: Store = { sid: null, code: '', fullname: '', dutyofficer: '', tel: '', address: '', flag: 0 }
  /** The question about a name that another store has is open. */
  checkname_flag = false

  override isExisting() {
    return Object.keys(this._request_params).length > 0
  }

  override getParam() {
    return this.isExisting() ? this._request_params as BaseInfoRequest : super.getParam()
  }

  override getNewCode() {
    return super.getNewCode({ data: { parentid: '', parentfullname: '', root: '' }, nofilter: true }, blank => ({ ...blank, flag: 0 }))
  }

  /** An answer without the store is no empty store. */
  override onAfterDataLoad({ detail }: Row) {
    if (!detail) throw new ApiResult('error')
    super.onAfterDataLoad(detail as Row)
  }

  /** The name is all that a store needs. */
  save() {
    return this.exclusive('save', async () => {
      const { fullname, sid } = this.values
      if (!fullname) return this.showMessage('仓库名称不能为空')
      const { data } = await baseinfoService.checknamerepeat({ fullname, bastype: this.bastype, sid: sid || 0 })
      if (data?.isrepeat) this.checkname_flag = true
      else await this.submit()
    })
  }

  /** The operator wants the name in spite of the other store. */
  saveAnyway() {
    return this.exclusive('save', this.submit)
  }

  private async submit() {
    const request = { bastype: this.bastype, data: this.values, isparent: false, nofilter: true }
    const adding = this.pagetype === 'add'
    const { data } = await (adding ? baseinfoService.baseinfoAdd(request) : baseinfoService.modify(request))
    if (adding) config.getErpCfg(true)
    this.finish({ type: 'edit', data })
  }

  /** Whether there are several stores stands in the company's configuration. */
  override onEnableSet() {
    config.getErpCfg(true)
  }
}
