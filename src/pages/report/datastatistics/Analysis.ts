import { BasePage, type FieldMapping, type Row } from '@/base/BasePage'
import { narrows } from '@/base/ListPageBase'
import { WholeList } from '@/base/WholeList'
import { DateRangePresets } from '@/core/DateRangePresets'
import { ALL_GOODS } from '@/core/goodsClasses'
import { filled } from '@/core/utils'
import type { PageQuery } from '@/platform/pages'
import { analyzeService } from '@/services/analyzeService'
import { firstPage } from '@/services/paging'

/** A row of the drawer by which a class of goods or dealers is chosen. */
export interface ClassRow {
  label: string
  bastype: 'goods' | 'customer' | 'supplier'
  /** The condition that names the chosen class. */
  shown: string
  mapping: FieldMapping
}

/** One way to break down what was traded. */
export interface Breakdown {
  text: string
  /** What can be searched for. */
  hint: string
  paging?: Row
  conditions: Row & { pageid: string }
  /** The fields that tell a row apart, and name it. */
  id: string
  name: string
  /** What a card tells, each with its field. */
  figures: [label: string, field: string][]
  classes?: ClassRow[]
  stores: 'sid' | 'sinoutid'
  /** Narrowed by handlers, too. */
  handlers?: boolean
  /** What the bills behind a row are asked for with, besides its days. */
  details(row: Row, asked: Row): Row
}

/** A breakdown with its filters and its rows. */
class AnalysisTab {
  conditionparam: Row
  /** The conditions that the rows answer, whatever was chosen since. */
  asked: Row = {}

  constructor(readonly plan: Breakdown, readonly list: WholeList<Row>) {
    this.conditionparam = { ...plan.conditions }
  }

  /** Rows are missing because of the drawer. */
  get filtered(): boolean {
    return narrows(this.asked, this.plan.conditions)
  }
}

/** What was traded in a period, broken down in several ways, a tab each. `Analysis.vue` draws it. */
export abstract class Analysis extends BasePage {
  readonly tabs: AnalysisTab[]
  /** The types of bill on offer in the drawer. */
  abstract readonly billtypes: number[]
  /** The page with the bills behind a row. */
  abstract readonly details: string
  startdate: string
  enddate: string
  keywords = ''
  tabCheckedIndex = 0
  drawerShow = false

  constructor(breakdowns: Breakdown[]) {
    super()
    const { begindate, enddate } = DateRangePresets.getDateRange('thisMonth')
    this.startdate = begindate
    this.enddate = enddate
    this.tabs = breakdowns.map((plan, at) => new AnalysisTab(plan, new WholeList(() => this.latest(plan.text,
      analyzeService.getGoodanalyzeData<Row>({ reportparam: firstPage(plan.paging), conditionparam: this.tabs[at]!.asked as Breakdown['conditions'] })))))
  }

  get tab(): AnalysisTab {
    return this.tabs[this.tabCheckedIndex]!
  }

  get placeholder(): string {
    return this.tab.plan.hint
  }

  /** The days of the rows, where those chosen since are others. */
  get olderDays(): string {
    const { list, asked: { begindate, enddate } } = this.tab
    return !list.rows.length || begindate === this.startdate && enddate === this.enddate ? '' : `${begindate} ~ ${enddate}`
  }

  override onLoad(query?: PageQuery) {
    super.onLoad(query)
    const type = Number(this._request_params.type)
    if (this.tabs[type]) this.tabCheckedIndex = type
    this.search()
  }

  /** Bills behind the rows may have been changed on pages opened from here. */
  override onShow() {
    super.onShow()
    const outdated = this.tabs.filter(({ list }) => list.outdated)
    for (const { list } of outdated) list.clear()
    if (outdated.includes(this.tab)) this.search()
  }

  tabClick(index: number) {
    this.tabCheckedIndex = index
    this.search(false)
  }

  /** Asks for the rows on display. Unless that is wanted, a tab keeps those that it has. */
  search(force = true) {
    const { tab } = this
    if (!force && tab.list.rows.length) return
    const question = { ...tab.conditionparam, begindate: this.startdate, enddate: this.enddate, keywords: this.keywords }
    // Figures of another period or filter never stand under this one.
    if (JSON.stringify(question) !== JSON.stringify(tab.asked)) tab.list.clear()
    tab.asked = question
    void tab.list.load()
  }

  clearSearch() {
    this.keywords = ''
    this.search()
  }

  chooseDays() {
    this.openPickerDateRange({ start: this.startdate, end: this.enddate }, ({ start, end }) => {
      this.startdate = start
      this.enddate = end
      this.search()
    })
  }

  // The filter drawer

  openDrawer() {
    this.drawerShow = true
  }

  openSearch() {
    this.drawerShow = false
    this.search()
  }

  /** The rows stay as they are until somebody confirms. */
  clear() {
    this.tab.conditionparam = { ...this.tab.plan.conditions }
  }

  chooseClass({ label, bastype, mapping, shown }: ClassRow) {
    const { conditionparam } = this.tab
    this.openSelector('dealerclassfiy', { bastype, title: label }, ({ parenttnode }) => {
      // Only the name stays.
      if (bastype !== 'goods' || parenttnode !== ALL_GOODS) return
      for (const field of Object.keys(mapping)) if (field !== shown) conditionparam[field] = ''
    }, conditionparam, mapping)
  }

  // The bills behind a row

  /** What has no id, such as goods without a brand, can't be asked for. */
  hasDetails(row: Row): boolean {
    return Boolean(row[this.tab.plan.id])
  }

  /** They are asked for as the row was, so that they add up to it. */
  onClickMenu(row: Row) {
    const { asked, plan } = this.tab
    const { begindate, enddate } = asked
    this.openView(this.details, {
      ...filled('gid gnode gfullname did dnode dfullname cid cfullname sid sfullname billtypes', ''), begindate, enddate, ...plan.details(row, asked),
    })
  }
}

export const picked = (record: Row, fields: string): Row => Object.fromEntries(fields.split(' ').map(field => [field, record[field] as unknown]))
