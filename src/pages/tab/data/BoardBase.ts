import { BasePage, type Row } from '@/base/BasePage'
import type { CardState } from '@/components/charts/boardCard'
import { config } from '@/core/config'
import { DateRangePresets } from '@/core/DateRangePresets'
import { PowerType } from '@/core/records'
import { Aborted } from '@/services/ApiResult'
import { analyzeService, type ReportQuery, type ReportReply } from '@/services/analyzeService'
import type { DashboardSection } from './dashboardLayout'

export interface Days { begindate: string, enddate: string }

/** The codes of the periods, as the cards' buttons send them. */
const presets: Record<number, string> = { [-1]: 'yesterday', 1: 'today', [-30]: 'lastMonth', 30: 'thisMonth' }

interface CardPlan<T> {
  /** Whoever may view one of these has its figures asked for. */
  powers: number[]
  /** It stands on the board without them, too. */
  always?: boolean
  /** The code of the period that it starts with. */
  period?: number
  /** What it shows before its figures are here. */
  blank(): T
  load(card: Card<T>): Promise<void>
}

/** One card of a board: what it shows, for which period, and whether that is here. */
export class Card<T = unknown> {
  period: number
  datasource: T
  state: CardState = 'there'
  /** What the figures belong to. */
  question = ''

  constructor(readonly plan: CardPlan<T>) {
    this.period = plan.period ?? 1
    this.datasource = plan.blank()
  }

  get allowed(): boolean {
    return this.plan.powers.some(code => config.hasPower(code, PowerType.View))
  }

  get visible(): boolean {
    return this.plan.always || this.allowed
  }

  clear() {
    this.datasource = this.plan.blank()
  }
}

/** A query on its way, and what becomes of its answer. */
export type Part = [answer: Promise<ReportReply<Row>>, take: (reply: ReportReply<Row>) => void]

/**
 * One of the four boards. Its cards stand in the order of the types by which the layout names them.
 * All of its queries are one record: what a query doesn't set is as the one before left it.
 */
export abstract class BoardBase extends BasePage {
  abstract readonly cards: Card[]
  protected abstract readonly param: ReportQuery
  /** This month ends today, not with its last day. */
  protected readonly untilToday: boolean = false

  /** The cards that a layout shows to this operator, in its order. */
  shownCards(sections: readonly DashboardSection[]): number[] {
    return sections.filter(({ isShow, type }) => isShow === 1 && this.cards[type]?.visible).map(({ type }) => type)
  }

  /** Cards whose figures nobody has asked for yet, though this operator may see them. */
  get unasked(): Card[] {
    return this.cards.filter(card => card.allowed && !card.question)
  }

  /** Hidden cards are asked for too: the layout may still be on its way. */
  searchData() {
    for (const card of this.cards) if (card.allowed) this.search(card)
  }

  /** What stands there may belong to a while ago. */
  clearData() {
    this.cards.forEach(card => card.clear())
  }

  /** What the view of any card is told, and whom it tells. */
  props<T>(card: Card<T>) {
    return {
      datasource: card.datasource,
      state: card.state,
      selectIndex: card.period,
      onSelectClick: (period: number) => this.search(card, period),
      onRetry: () => this.search(card),
    }
  }

  /** Asks for a card's figures, of another period if one is given. */
  search<T>(card: Card<T>, period = card.period) {
    card.period = period
    // Figures of another period, or of yesterday, never stand under this one's name.
    const question = JSON.stringify(this.daysOf(period))
    if (card.question !== question) card.clear()
    card.question = question
    void card.plan.load(card)
  }

  /** Computed at each use: the board may stay open overnight. */
  daysOf(period: number): Days {
    const { begindate, enddate } = DateRangePresets.getDateRange(presets[period]!)
    const today = DateRangePresets.getDateRange('today').enddate
    return { begindate, enddate: this.untilToday && enddate > today ? today : enddate }
  }

  protected async ask(conditions: { pageid: string } & Record<string, unknown>, paging: object = {}): Promise<ReportReply<Row>> {
    Object.assign(this.param.conditionparam, conditions)
    Object.assign(this.param.reportparam, paging)
    const { data } = await analyzeService.getGoodanalyzeData<Row>(this.param)
    return data ?? {}
  }

  /** Shows each answer as it comes, unless the card has been asked something else since. */
  protected async fill(card: Card, ...parts: Part[]) {
    card.state = 'loading'
    const name = String(this.cards.indexOf(card))
    const outcomes = await Promise.allSettled(parts.map(async ([answer, take], at) => take(await this.latest(`${name}.${at}`, answer))))
    const failures = outcomes.filter(outcome => outcome.status === 'rejected').map(({ reason }): unknown => reason)
    if (failures.some(failure => failure instanceof Aborted)) return
    card.state = failures.length ? 'failed' : 'there'
  }
}
