/*
 * Ranks products by sales or by purchases, with the differences between the two kept as data in
 * kinds. Drawer choices live in the filter, and takeFilter carries them into the conditions
 * without the names. The ranking has a query of its own in param, which getParam builds from the
 * inherited one.
 */
import type { Row } from '@/base/BasePage'
import { reportedTypes } from '@/core/bills/reportedTypes'
import { sumOf } from '@/core/decimals'
import { filled } from '@/core/utils'
import { type RankingKind, TradeRanking } from './TradeRanking'

/**
 * What both kinds share. The constant type keeps the texts as literals, so that they still fit
 * RankingKind when spread.
 */
const goods = { subject: 'gfullname', hint: '商品搜索', money: 'totalmoney', stores: 'sid', handlers: true } as const

/** Products, ranked by what was sold or bought of them. */
export class SaleRanking extends TradeRanking {
  /**
   * The order of measures matters: actionType picks one by its position, so 0 is the money and 1
   * the quantity.
   */
  override readonly kinds: Record<string, RankingKind> = {
    salegoods: {
      ...goods,
      title: '销售-商品分析',
      pageId: 'sale_sta_gid',
      measures: [{ text: '销售额', field: 'salediscountmoney' }, { text: '销售数量', field: 'qty' }],
      amount: 'salediscountmoney',
      gain: { text: '毛利', field: 'profit' },
      rankTotals: ['数量', '金额'],
      totals: ['笔数', '数量', '金额', '毛利'],
      choices: ['goods', 'customer'],
      billtypes: reportedTypes.sales,
    },
    buygoods: {
      ...goods,
      title: '采购-商品分析',
      pageId: 'buy_sta_gid',
      measures: [{ text: '采购金额', field: 'totalmoney' }, { text: '采购数量', field: 'qty' }],
      rankTotals: ['笔数', '数量', '金额'],
      totals: ['笔数', '数量', '金额'],
      choices: ['goods', 'supplier'],
      billtypes: reportedTypes.purchases,
    },
  }

  override readonly closeConfirms = true
  override conditionparam: Row = {
    ...this.getDefaultConditionParam(), ...filled('order sinoutid gnames cfullname dfullname keywords', ''), showtree: false,
  }

  /**
   * The choices are read from the filter because takeFilter blanks gnames and dfullname in the
   * conditions.
   */
  override get chosen(): Row {
    return this.filter
  }

  /** A full bar stands for the sum of all rows, which is why the ranking asks for all of them at once. */
  override get rankTotal(): number {
    // Rows of 30 and 70 give 100, so the first bar is filled to 30 percent.
    return sumOf(this.ranking.rows, this.measure.field)
  }

  override getParam() {
    super.getParam()
    const { actionType } = this._request_params
    // An index without a measure, or none at all, leaves the tab as it was.
    if (this.measures[Number(actionType)]) this.dataTabIndex = Number(actionType)
    // The inherited conditions are spread last, so they replace the blanks and the billtypes '-1'
    // before them.
    this.param = {
      reportparam: { ...this.reportparam, orders: this.rankOrder, pagerow: '' },
      conditionparam: {
        ...filled('order cid did sid sinoutid gid dnode gnode gnames pnode cfullname dfullname gfullname', ''), billtypes: '-1', ...this.param.conditionparam,
      },
    }
  }

  override getDefaultConditionParam(): Row {
    return { ...filled('gid gnode gfullname did dnode sid cid billtypes', ''), pnode: '00000' }
  }

  /**
   * Nothing chosen is '-1' here for sid, cid and billtypes, but an empty text in the conditions.
   */
  override getDefaultFilter(): Row {
    return { ...this.getDefaultConditionParam(), gnames: '', dfullname: '', sid: '-1', cid: '-1', billtypes: '-1' }
  }

  /** The chosen names only show in the drawer; the service gets empty ones. */
  override takeFilter() {
    super.takeFilter()
    Object.assign(this.conditionparam, { gnames: '', dfullname: '' })
  }
}
