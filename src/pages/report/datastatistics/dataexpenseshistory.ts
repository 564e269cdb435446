import { ReportBase } from '../ReportBase'

/** What was spent on fees in a period. */
export class DataExpensesHistory extends ReportBase {
  override title = '其他支出'
  override pageId = 'kavrens_other_expenses_list'
  override dateRangeType = 'thisMonth'
  override groupEnable = true
}
