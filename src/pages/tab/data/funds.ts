/*
 * Fills the funds board: payments, balances, debts on both sides and profit. A card's `load` sends
 * one query through `ask`, with the days given by `bothDays`, and `fill` passes the answer to the
 * function that replaces the card's `datasource`. The powers for receipts and for payments are
 * checked separately, once when the totals are shown and again when a tile is clicked.
 */
import type { ChartRow } from '@/components/charts/chartRows'
import type { RankingRow } from '@/components/charts/XRanking.vue'
import type { Tile } from '@/components/charts/XStatistics.vue'
import { config } from '@/core/config'
import { numberOf } from '@/core/decimals'
import { yuan } from '@/core/formatter'
import { PowerType } from '@/core/records'
import { firstPage } from '@/services/paging'
import { BoardBase, Card } from './BoardBase'
import { rankingOf, tilesOf, withRest } from './figures'

const THIS_MONTH = 30
const RECEIPTS = 100801
const PAYMENTS = 100802

const paymentTiles = tilesOf(['收款', 'sktotal', yuan], ['付款', 'fktotal', yuan], ['未收', 'wstotal', yuan])
const profitTiles = tilesOf(['销售毛利', 'saleprofit', yuan], ['其他支出', 'feemoney', yuan], ['净利润', 'margin', yuan])

const mayView = (power: number) => config.hasPower(power, PowerType.View)

export class FundsBoard extends BoardBase {
  override title = '资金利润'
  protected override readonly param = {
    reportparam: firstPage(),
    conditionparam: { begindate: '', enddate: '', pageid: '', beginmodifydate: '', endmodifydate: '' },
  }

  receipts = new Card({
    powers: [RECEIPTS, PAYMENTS],
    always: true,
    blank: () => ({ data: paymentTiles() }),
    load: card => this.fill(card, [
      this.ask({ pageid: 'kavrens_payment_and_receipt_statistics', ...this.bothDays(card.period) }, { orders: '' }),
      ({ sumdatasource }) => {
        // An answer without totals leaves what the card shows.
        if (!sumdatasource) return
        // Spreading `false` adds nothing, so only fields without a power are set to 0. With
        // `PAYMENTS` alone, totals of 500, 70 and 30 become 0, 70 and 0.
        const hidden = { ...!mayView(RECEIPTS) && { sktotal: 0, wstotal: 0 }, ...!mayView(PAYMENTS) && { fktotal: 0 } }
        // `hidden` must come last to override the figures of the service.
        card.datasource = { data: paymentTiles({ ...sumdatasource, ...hidden }) }
      },
    ]),
  })

  balance = new Card({
    powers: [2403],
    period: THIS_MONTH,
    blank: () => ({ rows: [] as ChartRow[] }),
    load: card => this.fill(card, [
      this.ask({ pageid: 'kavrens_finance_balance', ...this.bothDays(card.period) }, { pagerow: 4, orders: '' }),
      ({ datasource = [], sumdatasource }) => {
        const rows = datasource.map(row => ({ name: row.afullname ?? row.cfullname, money: numberOf(row.totalbalance) }))
        // Four rows are asked for: 40, 30, 10 and 5 with a total of 100 get a fifth slice of 15.
        card.datasource = { rows: withRest(rows, 'money', sumdatasource?.totalbalance) }
      },
    ]),
  })

  /**
   * These calls run while the fields are initialized, and must stand above `cards`, which takes up
   * their results.
   */
  receivables = this.dealers(2204, 'arap_arbydealer_bybilldate', '应收余额', 'artotal')
  payables = this.dealers(2231, 'arap_apbydealer_bybilldate', '应付余额', 'aptotal')

  profit = new Card({
    powers: [9001],
    period: THIS_MONTH,
    blank: () => ({ data: profitTiles() }),
    // Unlike in `receipts`, an answer without totals puts the tiles back to dashes.
    load: card => this.fill(card, [
      this.ask({ pageid: 'kavrens_analysis_statistics', ...this.bothDays(card.period) }, { orders: '' }),
      ({ sumdatasource }) => { card.datasource = { data: profitTiles(sumdatasource) } },
    ]),
  })

  /**
   * The order is that of the layout's sections, whose `type` picks the card.
   */
  override readonly cards = [this.receipts, this.balance, this.receivables, this.payables, this.profit]

  /** A card with the customers who owe most, or the suppliers who are owed most. */
  private dealers(power: number, pageid: string, title: string, field: string) {
    const balanceTiles = tilesOf([title, field, yuan])
    return new Card({
      powers: [power],
      period: THIS_MONTH,
      blank: (): { data: Tile[], list: { list1: RankingRow[] } } => ({ data: balanceTiles(), list: { list1: [] } }),
      load: card => this.fill(card, [
        this.ask({ pageid, ...this.bothDays(card.period) }, { pagerow: 5, orders: `${field} desc` }),
        ({ datasource, sumdatasource }) => {
          // The tile takes the total of the service, while `percent` in the ranking is the sum of
          // the rows received.
          card.datasource = { data: balanceTiles(sumdatasource), list: { list1: rankingOf(datasource, 'dfullname', field) } }
        },
      ]),
    })
  }

  /** These reports also want the days on which bills were written. */
  private bothDays(period: number) {
    // For period 1 on 25 December 2026, all four fields are 2026-12-25.
    const { begindate, enddate } = this.daysOf(period)
    return { begindate, enddate, beginmodifydate: begindate, endmodifydate: enddate }
  }

  // The reports behind the cards

  itemClick({ valName }: Tile) {
    const days = this.daysOf(this.receipts.period)
    // The names of the two views are swapped throughout the app: `paymentcheck` lists receipts.
    if (valName === '收款' && mayView(RECEIPTS)) this.openView('paymentcheck', days)
    if (valName === '付款' && mayView(PAYMENTS)) this.openView('receiptcheck', days)
  }

  fundsClick() {
    this.openView('fundbalance')
  }

  receivablesClick() {
    this.openView('customerreceivables', { pagename: 'receivables' })
  }

  copeClick() {
    this.openView('suppliercope', { pagename: 'cope' })
  }

  itemClicks() {
    this.openView('table', { viewindex: 4 })
  }
}
