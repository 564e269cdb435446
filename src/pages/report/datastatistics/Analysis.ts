import { BasePage, type FieldMapping, type Row } from '@/base/BasePage'
import { narrows } from '@/base/ListPageBase'
import { WholeList } from '@/base/WholeList'
import { DateRangePresets } from '@/core/DateRangePresets'
import { ALL_GOODS } from '@/core/categoryConditions'
import { filled } from '@/core/utils'
import type { PageQuery } from '@/platform/pages'
import { analyzeService } from '@/services/analyzeService'
import { firstPage } from '@/services/paging'

/** A row of the drawer that chooses a category of products, customers or suppliers. */
export interface CategoryChoice {
  label: string
  bastype: 'goods' | 'customer' | 'supplier'
  /** The condition that holds the name of the chosen category. */
  shown: string
  mapping: FieldMapping
}

/** One way to break down sales or purchases, such as by product. */
export interface Breakdown {
  text: string
  /** Says in the search bar what can be searched for. */
  hint: string
  paging?: Row
  conditions: Row & { pageid: string }
  /** The fields with the id and the name of a row. */
  id: string
  name: string
  /** The figures of a row, each with its field. */
  figures: [label: string, field: string][]
  categories?: CategoryChoice[]
  stores: 'sid' | 'sinoutid'
  /** The drawer also filters by staff member. */
  handlers?: boolean
  /** The conditions for the bills behind a row, besides its days. */
  details(row: Row, asked: Row): Row
}

/** A breakdown with its filters and its rows. */
class AnalysisTab {
  conditionparam: Row
  /** The conditions with which the rows were asked for. Others may have been chosen since. */
  asked: Row = {}

  constructor(readonly plan: Breakdown, readonly list: WholeList<Row>) {
    this.conditionparam = { ...plan.conditions }
  }

  /** Choices in the drawer keep rows out. */
  get filtered(): boolean {
    return narrows(this.asked, this.plan.conditions)
  }
}

/** The sales or purchases of a period, broken down in several ways, a tab each. `Analysis.vue` draws it. */
export abstract class Analysis extends BasePage {
  readonly tabs: AnalysisTab[]
  /** The types of bill that the drawer offers. */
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

  /** The days of the rows on display, if others have been chosen since, on this tab or another one. */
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

  /** Asks for the rows of the tab on display. Without `force` a tab that has rows keeps them. */
  search(force = true) {
    const { tab } = this
    if (!force && tab.list.rows.length) return
    const question = { ...tab.conditionparam, begindate: this.startdate, enddate: this.enddate, keywords: this.keywords }
    // Figures of another period or filter must not show while the new ones are loaded.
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

  /** Clears the choices in the drawer. The rows stay as they are until somebody confirms. */
  clear() {
    this.tab.conditionparam = { ...this.tab.plan.conditions }
  }

  chooseCategory({ label, bastype, mapping, shown }: CategoryChoice) {
    const { conditionparam } = this.tab
    this.openSelector('dealerclassfiy', { bastype, title: label }, ({ parenttnode }) => {
      // The top of the tree means all products: only its name stays, for the drawer.
      if (bastype !== 'goods' || parenttnode !== ALL_GOODS) return
      for (const field of Object.keys(mapping)) if (field !== shown) conditionparam[field] = ''
    }, conditionparam, mapping)
  }

  // The bills behind a row

  /** The bills behind a row can only be asked for by its id, which the row of products without a brand lacks. */
  hasDetails(row: Row): boolean {
    return Boolean(row[this.tab.plan.id])
  }

  /** Asks for the bills with the conditions of the row, so that they add up to its figures. */
  onClickMenu(row: Row) {
    const { asked, plan } = this.tab
    const { begindate, enddate } = asked
    this.openView(this.details, {
      ...filled('gid gnode gfullname did dnode dfullname cid cfullname sid sfullname billtypes', ''), begindate, enddate, ...plan.details(row, asked),
    })
  }
}

export const picked = (record: Row, fields: string): Row => Object.fromEntries(fields.split(' ').map(field => [field, record[field] as unknown]))
