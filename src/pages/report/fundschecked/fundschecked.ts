import type { Row } from '@/base/BasePage'
import type { ListQuery, ListReply } from '@/base/ListStore'
import { BillType } from '@/core/bills/BillType'
import { difference } from '@/core/decimals'
import { date } from '@/core/formatter'
import { FundFlow } from '../FundFlow'

const deeds: Record<number, string> = {
  [BillType.SupplierPayment]: '付款',
  [BillType.CustomerPayment]: '收款',
  [BillType.Sale]: '销售',
  [BillType.SaleReturn]: '退货',
  [BillType.PurchaseReturn]: '退货',
  [BillType.Purchase]: '采购',
}
const namedByBill = [901, BillType.Cost, BillType.Income]

/** What moved one account in a period, with its balance after each movement. */
export class FundsChecked extends FundFlow {
  override title = '资金对账'
  override pageId = 'finance_foundsflow_check'
  override conditionparam: Row = { ...this.startingConditions(), billtype: '5011', ifred: false }
  /** The account, as the opener lists it. */
  headData: Row = {}
  /** What the account held before the period comes as a row without a bill. */
  opening: Row | null = null

  override getParam() {
    super.getParam()
    this.headData = this._request_params
    const day = date(this.headData.billdate, 'yyyy-MM-dd')
    if (day) Object.assign(this.conditionparam, { beginmodifydate: day, endmodifydate: day })
  }

  override dataHandler(reply: ListReply, sent: ListQuery) {
    const isBill = ({ billtype }: Row) => billtype > 0
    if (sent.reportparam.pagenumber === 0) this.opening = reply.datasource?.find(row => !isBill(row)) ?? null
    return super.dataHandler({ ...reply, datasource: reply.datasource?.filter(isBill) }, sent)
  }

  get hasTotals(): boolean {
    return this.datasource.length > 0 || (this.empty && this.opening !== null)
  }

  /** The totals count what there was before as money that came in. */
  get balance(): number {
    return difference(this.summary.totalj, this.summary.totald)
  }

  get added(): number {
    return difference(this.summary.totalj, this.opening?.totalj)
  }

  headingOf({ billtype, billname, dfullname }: Row): string {
    if (namedByBill.includes(billtype)) return billname ?? ''
    const deed = deeds[billtype]
    return deed ? `向${dfullname ?? ''}${deed}` : ''
  }

  moneyOf({ totalj, totald }: Row): number {
    return difference(totalj, totald)
  }
}
