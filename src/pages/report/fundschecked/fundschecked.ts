import type { Row } from '@/base/BasePage'
import type { ListQuery, ListReply } from '@/base/ListStore'
import { BillType } from '@/core/bills/BillType'
import { difference } from '@/core/decimals'
import { date } from '@/core/formatter'
import { FundFlow } from '../FundFlow'

/** The last words of headings such as "向老王收款". */
const actions: Record<number, string> = {
  [BillType.SupplierPayment]: '付款',
  [BillType.CustomerPayment]: '收款',
  [BillType.Sale]: '销售',
  [BillType.SaleReturn]: '退货',
  [BillType.PurchaseReturn]: '退货',
  [BillType.Purchase]: '采购',
}
const FUND_TRANSFER = 901
/** Types of bill without a customer or supplier: their heading is the name of the bill. */
const namedByBill = [FUND_TRANSFER, BillType.Cost, BillType.Income]

/** The movements of one account in a period, with its balance after each. */
export class FundsChecked extends FundFlow {
  override title = '资金对账'
  override pageId = 'finance_foundsflow_check'
  override conditionparam: Row = { ...this.startingConditions(), billtype: '5011', ifred: false }
  /** The row of the account on the opener's page. */
  headData: Row = {}
  /** The row with the balance before the period. It has no bill. */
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

  /** The balance at the end of the period: the totals count the balance before it as money that came in. */
  get balance(): number {
    return difference(this.summary.totalj, this.summary.totald)
  }

  get added(): number {
    return difference(this.summary.totalj, this.opening?.totalj)
  }

  headingOf({ billtype, billname, dfullname }: Row): string {
    if (namedByBill.includes(billtype)) return billname ?? ''
    const action = actions[billtype]
    return action ? `向${dfullname ?? ''}${action}` : ''
  }

  moneyOf({ totalj, totald }: Row): number {
    return difference(totalj, totald)
  }
}
