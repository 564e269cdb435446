import type { Row } from '@/base/BasePage'
import { GoodsBillBase } from './GoodsBillBase'

/** A return. One that was made from a posted bill comes prepared, and stays linked to that bill. */
export abstract class ReturnBillBase extends GoodsBillBase {
  override doLoadData(params: Row) {
    const { isReturnByBill, header, list } = params
    if (!isReturnByBill) return super.doLoadData(params)
    this.loadDataSuccess({ billtype: this.billtype, header, body0: { datasource: list } })
  }
}
