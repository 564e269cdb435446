/*
 * Describes three variants of one ranking page as data, from which TradeRanking takes title,
 * report id, figures, totals and drawer choices. The opener's pagename picks the variant. What is
 * left as code are the starting conditions and the sort directions.
 */
import type { Row } from '@/base/BasePage'
import { reportedTypes } from '@/core/bills/reportedTypes'
import { filled } from '@/core/utils'
import { type RankingKind, TradeRanking } from './TradeRanking'

/** Customers and suppliers, ranked by what was traded with them, and staff by what each of them sold. */
export class CustomerRanking extends TradeRanking {
  /**
   * The customer entry has to stay first: a missing or unknown pagename falls back to the first
   * value of this record.
   */
  override readonly kinds: Record<string, RankingKind> = {
    customer: {
      title: '客户分析',
      pageId: 'sale_sta_did',
      subject: 'dfullname',
      hint: '客户',
      measures: [{ text: '金额', field: 'totalmoney' }],
      money: 'totalmoney',
      gain: { text: '毛利', field: 'profit' },
      rankTotals: ['客户数', '金额'],
      totals: ['笔数', '数量', '金额', '毛利'],
      choices: ['customer'],
      stores: 'sid',
      handlers: true,
      billtypes: reportedTypes.sales,
    },
    supplier: {
      title: '供应商分析',
      pageId: 'buy_sta_did',
      subject: 'dfullname',
      hint: '供应商',
      measures: [{ text: '采购金额', field: 'totalmoney' }, { text: '采购数量', field: 'qty' }],
      money: 'totalmoney',
      rankTotals: ['数量', '金额'],
      totals: ['数量', '金额'],
      choices: ['supplier', 'goods'],
      stores: 'sid',
      handlers: true,
      billtypes: reportedTypes.purchases,
    },
    staff: {
      title: '职员分析',
      pageId: 'sale_sta_cid',
      subject: 'cfullname',
      hint: '职员姓名',
      measures: [],
      money: 'salemoney',
      gain: { text: '回款', field: 'sktotal' },
      totals: ['笔数', '数量', '金额', '回款'],
      stores: 'sinoutid',
      billtypes: reportedTypes.sales,
    },
  }

  override readonly firstSort = 'asc'
  override readonly emptyTotals = true
  override readonly emptyRankTotals = false
  override conditionparam: Row = { ...this.getDefaultConditionParam(), ...filled('order pnode cfullname', ''), showtree: false }

  override getDefaultConditionParam(): Row {
    return { ...filled('cid did sid sinoutid gid dnode gnode gnames dfullname gfullname keywords', ''), billtypes: '-1' }
  }

  /**
   * The filter marks "no choice" with '-1', while the conditions above use empty text for the same
   * three fields.
   */
  override getDefaultFilter(): Row {
    return filled('sid cid sinoutid', '-1')
  }

  /** A newly chosen figure is ranked from the highest on. */
  override clickDataTab(index: number) {
    // This has to precede the super call, which asks for the ranking in the current direction:
    // after 'totalmoney asc' the next query is 'qty desc'.
    this.sortR = 'desc'
    super.clickDataTab(index)
  }
}
