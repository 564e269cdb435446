import { ReportBase } from '../ReportBase'

/** The other expenses of a period, bill by bill. */
export class DataExpensesHistory extends ReportBase {
  override title = '其他支出'
  override pageId = 'kavrens_other_expenses_list'
  override dateRangeType = 'thisMonth'
  override groupEnable = true
}
