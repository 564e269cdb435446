import { Request } from './request'

export interface ReportQuery {
  conditionparam: { pageid: string } & Record<string, unknown>
  reportparam: Record<string, unknown>
}

/** A report's answer. Parts without data may be missing. */
export interface ReportReply<Row> {
  datasource?: Row[]
  sumdatasource?: Record<string, unknown>
  rowcount?: number
}

/** One line of a bill on a statement. */
export interface BillGoods {
  gfullname?: string
  ufullname?: string
  mqty?: number
  mdiscountprice?: number
  discountmoney?: number
}

/** Reports for pages that compose their query themselves and take one answer, without a list. */
export const analyzeService = {
  getGoodanalyzeData: <Row>(query: ReportQuery) =>
    Request.post<ReportReply<Row> | undefined>('qx.erp.bll.report.reportmanager.getdatalist', query),

  /** `type` is 0 on a customer's statement, 1 on a supplier's. */
  async getGoodsByBillid(bill: { billcode: string, billid: number, type: 0 | 1 }) {
    const reply = await Request.post<{ data?: BillGoods[] } | undefined>('qx.erp.bll.report.reportmanager.getgoodsbybillid', bill)
    return { ...reply, data: { datasource: reply.data?.data } }
  },
}
