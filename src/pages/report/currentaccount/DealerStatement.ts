import type { Row } from '@/base/BasePage'
import type { ListQuery, ListReply } from '@/base/ListStore'
import { WholeList } from '@/base/WholeList'
import { billKind } from '@/core/bills/billKinds'
import { BillType } from '@/core/bills/BillType'
import { analyzeService, type BillGoods } from '@/services/analyzeService'
import { ReportBase } from '../ReportBase'

export interface StatementRow {
  billdate: string
  billcode: string
  billname: string
  billtype: number
  billid: number
  cfullname?: string
  /** The row shows the products on its bill. */
  infoShow?: boolean
  goodsinfo?: WholeList<BillGoods>
}

/** The fields of a customer's statement, or of a supplier's. */
interface StatementSide {
  type: 0 | 1
  /** The balance before the period. It stands in the first row of each page. */
  before: string
  raised: string
  settled: string
  balance: string
  /** The page on which a receipt or payment is recorded. */
  pay: string
}

const settlements = [BillType.CustomerPayment, BillType.SupplierPayment].map(String)

/** The bills of one customer or supplier in a period, with what is owed after each. `DealerStatement.vue` draws it. */
export abstract class DealerStatement extends ReportBase<StatementRow> {
  override dateRangeType = 'thisMonth'
  override groupEnable = true
  override readonly bothDates = true
  abstract readonly side: StatementSide
  did: unknown = 0
  dfullname = ''
  /** The row with the opening balance; null until it has come. */
  prevData: Row | null = null

  override getParam() {
    this.conditionparam = { billtype: this.billType }
    super.getParam()
    const { did, dfullname = '' } = this._request_params
    this.conditionparam.did = did
    Object.assign(this, { did, dfullname })
  }

  override doQuery() {
    this.prevData = null
    super.doQuery()
  }

  override dataHandler(reply: ListReply<StatementRow>, sent: ListQuery) {
    const [before, ...rows] = reply.datasource ?? []
    if (before) this.prevData = before
    return super.dataHandler({ ...reply, datasource: reply.datasource && rows }, sent)
  }

  hasGoods({ billtype }: StatementRow): boolean {
    return !settlements.includes(String(billtype))
  }

  onClickGoods(row: StatementRow) {
    row.infoShow = !row.infoShow
    if (!row.infoShow) return
    const { billcode, billid } = row
    row.goodsinfo ??= new WholeList(() => analyzeService.getGoodsByBillid({ billcode, billid, type: this.side.type }))
    void row.goodsinfo.load()
  }

  /** Quantities and amounts of returns are negative. */
  signOf({ billtype }: StatementRow): 1 | -1 {
    return billKind(billtype)?.sign ?? 1
  }

  pay() {
    this.openView(this.side.pay, { isGotoPay: true, did: this.did, dfullname: this.dfullname })
  }
}
