import type { Row } from '@/base/BasePage'
import { GetQty, yuan } from '@/core/formatter'
import { categoryConditions } from '@/core/categoryConditions'
import type { ClassTreeNode } from '../selector/dealerclassfiyselector'
import { type Measure, RankedReport } from './RankedReport'

/** Rows of the drawer that open a selector, each with the field that holds the chosen name. */
export const choiceRows = {
  goods: { label: '商品分类', field: 'gnames' },
  customer: { label: '客户', field: 'dfullname' },
  supplier: { label: '供应商', field: 'dfullname' },
}

/** Whose ranking a page shows, and with which figures. */
export interface RankingKind {
  title: string
  pageId: string
  /** The field that names a row. */
  subject: 'gfullname' | 'dfullname' | 'cfullname'
  hint: string
  measures: readonly Measure[]
  /** The field with the amount. Where rows of the list have theirs in another field, that is `amount`. */
  money: 'totalmoney' | 'salemoney'
  amount?: 'salediscountmoney'
  /** The profit, or the money that was received. */
  gain?: Measure
  /** The names of the totals below the ranking and below the list. */
  rankTotals?: readonly string[]
  totals: readonly string[]
  /** The selectors that the drawer offers. */
  choices?: readonly (keyof typeof choiceRows)[]
  stores: 'sid' | 'sinoutid'
  handlers?: boolean
  billtypes: readonly number[]
}

/** Products, customers, suppliers or staff, ranked by what was sold or bought. The opener names one of the page's kinds in `pagename`. */
export abstract class TradeRanking extends RankedReport {
  /** The kinds by the names that openers use. Without a name the first one counts. */
  abstract readonly kinds: Record<string, RankingKind>
  override dateRangeType = 'thisMonth'
  override readonly resetKeepsRest = true
  override filter: Row = this.getDefaultFilter()
  /** The tree of product categories with its ticks, which the selector shows again when it next opens. */
  private categoryTree: ClassTreeNode[] = []

  get kind(): RankingKind {
    return this.kinds[this._request_params.pagename as string] ?? Object.values(this.kinds)[0]!
  }

  override get measures() {
    return this.kind.measures
  }

  /** The record into which the drawer puts the customer or supplier, the product categories and the types of bill. */
  get chosen(): Row {
    return this.conditionparam
  }

  override getParam() {
    const { title, pageId, money: field, gain } = this.kind
    Object.assign(this, { title, pageId })
    this.sorts = {
      sortB: { text: '笔数', field: 'number' },
      sortS: { text: '数量', field: 'qty' },
      sortJ: { text: '金额', field },
      ...gain && { sortM: gain },
    }
    super.getParam()
    this.reportparam.orders = `${field} desc`
    if (!this.measures.length) return
    this.param.reportparam.orders = this.rankOrder
    Object.assign(this.param.conditionparam, { showtree: false, ...this._request_params })
  }

  // What is shown

  rankValue(row: Row): string {
    const { field } = this.measure
    if (field !== 'qty') return yuan(row[field])
    return `${GetQty(row.qty)}${row.ufullname ? ` (${row.ufullname})` : ''}`
  }

  amountOf(row: Row): string {
    return yuan(row[this.kind.amount ?? this.kind.money])
  }

  gainOf(row: Row): string {
    return yuan(row[this.kind.gain!.field])
  }

  totalsOf(names: readonly string[] = [], { summary, rowCount }: { summary: Row, rowCount: number }): Row {
    const { money: field, gain } = this.kind
    const all: Row = { 客户数: rowCount, 笔数: summary.number, 数量: GetQty(summary.qty), 金额: yuan(summary[field]) }
    if (gain) all[gain.text] = yuan(summary[gain.field])
    return Object.fromEntries(names.map(name => [name, all[name] as unknown]))
  }

  // The filter drawer

  override onFilterClear() {
    this.categoryTree = []
    super.onFilterClear()
  }

  choose(what: keyof typeof choiceRows) {
    const { chosen } = this
    if (what !== 'goods') return this.openSelector(what, { billType: false }, undefined, chosen, { did: 'did', dfullname: 'fullname', dnode: 'tnode' })
    this.openSelector('dealerclassfiy', { billType: false, bastype: 'goods', title: '商品分类', filtertype: true, allinData: this.categoryTree }, ({ allinData, ...categories }) => {
      this.categoryTree = allinData
      Object.assign(chosen, categoryConditions(categories))
    })
  }
}
