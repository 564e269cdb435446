import type { Row } from '@/base/BasePage'
import { GetQty, yuan } from '@/core/formatter'
import { classConditions } from '@/core/goodsClasses'
import type { ClassTreeNode } from '../selector/dealerclassfiyselector'
import { type Measure, RankedReport } from './RankedReport'

/** Rows of the drawer, each with the condition that it shows. */
export const choiceRows = {
  goods: { label: '商品分类', field: 'gnames' },
  customer: { label: '客户', field: 'dfullname' },
  supplier: { label: '供应商', field: 'dfullname' },
}

/** What is ranked, and what is told of it. */
export interface Ranked {
  title: string
  pageId: string
  /** The field that names a row. */
  subject: 'gfullname' | 'dfullname' | 'cfullname'
  hint: string
  measures: readonly Measure[]
  /** What its bills come to; `amount` where rows have a field of their own for it. */
  money: 'totalmoney' | 'salemoney'
  amount?: 'salediscountmoney'
  /** What was earned or received with it. */
  gain?: Measure
  /** The names of the totals below the ranking and below the list. */
  rankTotals?: readonly string[]
  totals: readonly string[]
  /** What the drawer offers. */
  choices?: readonly (keyof typeof choiceRows)[]
  stores: 'sid' | 'sinoutid'
  handlers?: boolean
  billtypes: readonly number[]
}

/** Goods or partners by what was traded: a ranking beside a list. The opener names one of the page's kinds. */
export abstract class TradeRanking extends RankedReport {
  /** By the names that openers use; the first counts where they use none. */
  abstract readonly kinds: Record<string, Ranked>
  override dateRangeType = 'thisMonth'
  override readonly resetKeepsRest = true
  override filter: Row = this.getDefaultFilter()
  /** The classes of goods with their checks, for the next time that they are chosen. */
  private classTree: ClassTreeNode[] = []

  get kind(): Ranked {
    return this.kinds[this._request_params.pagename as string] ?? Object.values(this.kinds)[0]!
  }

  override get measures() {
    return this.kind.measures
  }

  /** Where the drawer puts dealer, classes and types of bill. */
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
    this.classTree = []
    super.onFilterClear()
  }

  choose(what: keyof typeof choiceRows) {
    const { chosen } = this
    if (what !== 'goods') return this.openSelector(what, { billType: false }, undefined, chosen, { did: 'did', dfullname: 'fullname', dnode: 'tnode' })
    this.openSelector('dealerclassfiy', { billType: false, bastype: 'goods', title: '商品分类', filtertype: true, allinData: this.classTree }, ({ allinData, ...classes }) => {
      this.classTree = allinData
      Object.assign(chosen, classConditions(classes))
    })
  }
}
