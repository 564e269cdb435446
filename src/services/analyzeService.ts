import request from './request'

export interface ReportQuery {
  conditionparam: { pageid: string } & Record<string, unknown>
  reportparam: Record<string, unknown>
}

/** A report's answer. A part that it has nothing for may be missing. */
export interface ReportReply<Row> {
  datasource?: Row[]
  sumdatasource?: Record<string, unknown>
  rowcount?: number
}

/** Reports for pages that compose their query themselves and take one answer, without a list. */
export const analyzeService = {
  getGoodanalyzeData: <Row>(query: ReportQuery) =>
    request.post<ReportReply<Row> | undefined>('qx.erp.bll.report.reportmanager.getdatalist', query),
}
