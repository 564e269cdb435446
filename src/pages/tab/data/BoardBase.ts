import { BasePage, type Row } from '@/base/BasePage'
import type { CardState } from '@/components/charts/boardCard'
import { config } from '@/core/config'
import { DateRangePresets } from '@/core/DateRangePresets'
import { PowerType } from '@/core/records'
import { Aborted } from '@/services/ApiResult'
import { analyzeService, type ReportQuery, type ReportReply } from '@/services/analyzeService'
import type { DashboardSection } from './dashboardLayout'

export interface Days { begindate: string, enddate: string }

/** The periods, by the codes that the cards' buttons send. */
const presets: Record<number, string> = { [-1]: 'yesterday', 1: 'today', [-30]: 'lastMonth', 30: 'thisMonth' }

interface CardPlan<T> {
  /** Codes of powers. The figures are asked for if the operator may view one of them. */
  powers: number[]
  /** The card shows even to operators without these powers. */
  always?: boolean
  /** The code of the first period; left out, it is today. */
  period?: number
  /** What the card shows until its figures have come. */
  blank(): T
  load(card: Card<T>): Promise<void>
}

/** One card of a board: its period, its figures, and how far these have come. */
export class Card<T = unknown> {
  period: number
  datasource: T
  state: CardState = 'there'
  /** The days for which the figures were asked for. */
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

/** A query under way, and what is done with its answer. */
export type CardQuery = [answer: Promise<ReportReply<Row>>, take: (reply: ReportReply<Row>) => void]

/**
 * One of the four boards. The layout names a card by its `type`, which is the card's index in `cards`.
 * All queries share the record `param`: conditions that a query doesn't set stay as the query before left them.
 */
export abstract class BoardBase extends BasePage {
  abstract readonly cards: Card[]
  protected abstract readonly param: ReportQuery
  /** The period "this month" ends today, not on the last day of the month. */
  protected readonly untilToday: boolean = false

  /** The types of the cards that a layout shows to this operator, in the order of the layout. */
  shownCards(sections: readonly DashboardSection[]): number[] {
    return sections.filter(({ isShow, type }) => isShow === 1 && this.cards[type]?.visible).map(({ type }) => type)
  }

  /** Cards that this operator may see, but whose figures nobody has asked for yet. */
  get unasked(): Card[] {
    return this.cards.filter(card => card.allowed && !card.question)
  }

  /** Asks for the figures of hidden cards, too: the layout may not have come yet. */
  searchData() {
    for (const card of this.cards) if (card.allowed) this.search(card)
  }

  /** Empties the cards, as their figures may be old by now. */
  clearData() {
    this.cards.forEach(card => card.clear())
  }

  /** The properties and listeners that the components of all cards get. */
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
    // Figures of another period, or of yesterday, must not show while the new ones are loaded.
    const question = JSON.stringify(this.daysOf(period))
    if (card.question !== question) card.clear()
    card.question = question
    void card.plan.load(card)
  }

  /** The days are computed at each use, as the board may stay open overnight. */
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

  /** Shows each answer as it comes, unless the card's figures have been asked for again since. */
  protected async fill(card: Card, ...queries: CardQuery[]) {
    card.state = 'loading'
    const name = String(this.cards.indexOf(card))
    const outcomes = await Promise.allSettled(queries.map(async ([answer, take], at) => take(await this.latest(`${name}.${at}`, answer))))
    const failures = outcomes.filter(outcome => outcome.status === 'rejected').map(({ reason }): unknown => reason)
    if (failures.some(failure => failure instanceof Aborted)) return
    card.state = failures.length ? 'failed' : 'there'
  }
}
