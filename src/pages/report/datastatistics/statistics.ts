/*
 * Defines the single statistics: which list each asks for, which figures it shows and which page a
 * tapped row opens. The shared course is in `PeriodStatistics`, which works out the days of the
 * row and hands them to `openDetail`. `viewindex` must match the place of the figures in
 * `figures.ts`.
 */
import type { Row } from '@/base/BasePage'
import { firstPage } from '@/services/paging'
import { type Days, PeriodStatistics } from './PeriodStatistics'

export class SaleStatistics extends PeriodStatistics {
  override title = '销售统计'
  override pageId = 'kavrens_sale_order_statistics_list'
  override readonly viewindex = 0

  override openDetail(days: Days) {
    this.openView('saledetail', { type: 'bill', ...days })
  }
}

export class PaymentStatistics extends PeriodStatistics {
  override title = '收付款统计'
  override pageId = 'kavrens_payment_and_receipt_statistics_list'
  override readonly viewindex = 1
  override readonly detailText = '对账'

  override openDetail(days: Days) {
    // The days are nested in `datasource` here, while sales and purchases pass them directly.
    this.openView('paymentcheck', { datasource: days, viewindex: this.viewindex })
  }
}

export class BuyStatistics extends PeriodStatistics {
  override title = '采购统计'
  override pageId = 'kavrens_buy_order_statistics_list'
  override readonly viewindex = 2
  override reportparam: Row = firstPage({ pagerow: 12, searchtype: 'listandcount' })

  override openDetail(days: Days) {
    this.openView('buyreporthistory', days)
  }
}

export class InOutStatistics extends PeriodStatistics {
  override title = '出入库统计'
  override pageId = 'kavrens_stock_in_out_statistics_list'
  override readonly viewindex = 3

  override openDetail(days: Days) {
    this.openView('datainoutdetail', { datasource: days, viewindex: this.viewindex })
  }
}

export class OperateStatistics extends PeriodStatistics {
  override title = '经营统计'
  override pageId = 'kavrens_analysis_statistics_list'
  override readonly viewindex = 4
  /**
   * Two signs stand between three figures: sales profit minus other expenses equals net profit.
   */
  override readonly signs = ['━', '〓']
  override reportparam: Row = firstPage({ displaytype: undefined, searchtype: '' })
  override dateRangeType: string | number = 'monthToDate'
  /**
   * Without periods a change of tab only switches the grouping, so the first period has to come
   * from `dateRangeType`.
   */
  override readonly periods = undefined
  override readonly openerWins = true

  /** An opener that passes `datetype` gets today or this month, whatever days it passes. */
  override getParam() {
    // The inherited method takes over the days of the opener, so the preset must be applied after
    // it.
    super.getParam()
    const tab = ['0', '1'].indexOf(String(this._request_params.datetype))
    if (tab < 0) return
    this.tabCheckedIndex = tab
    // On 25 December "thisMonth" runs up to the 31st, unlike "monthToDate", which ends on the
    // 25th.
    this.takePeriod(['today', 'thisMonth'][tab]!)
  }

  override openDetail(days: Days) {
    this.openView('dataexpenseshistory', days)
  }
}

export class SaleSummary extends PeriodStatistics {
  override title = '销售汇总'
  override pageId = 'kavrens_sale_sum_list'
  override readonly viewindex = 5
  override reportparam: Row = firstPage({ displaytype: undefined, searchtype: '' })
  /**
   * On 25 December 2026 the preset 2 gives the 18th up to the 25th.
   */
  override readonly periods = [2, 'thisYear']
  override readonly openerWins = true
  /** The period depends on the tab alone. */
  override readonly timeless = true

  override openDetail(days: Days) {
    this.openView('dataoperatehistory', days)
  }
}
