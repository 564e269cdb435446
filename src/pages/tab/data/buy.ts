/*
 * Fills the purchase board: totals, a ranking of products and a ring of suppliers. `search` in the
 * base class runs a card's `load`, which hands `fill` one or two queries, each with a function
 * that puts the answer into the card. The queries write into the one `param`, so their order
 * matters: a later one keeps what it doesn't set. Clicks open a report for the days of the card's
 * period.
 */
import type { ChartRow } from '@/components/charts/chartRows'
import type { RankingRow } from '@/components/charts/XRanking.vue'
import { numberOf } from '@/core/decimals'
import { yuan } from '@/core/formatter'
import { BoardBase, Card } from './BoardBase'
import { rankingOf, tilesOf, withRest } from './figures'

const THIS_MONTH = 30

const purchaseTiles = tilesOf(['采购笔数', 'buycount'], ['金额', 'taxedmoney', yuan], ['未付', 'wftotal', yuan])

export class BuyBoard extends BoardBase {
  override title = '采购分析'
  /**
   * On 25 December, `THIS_MONTH` ends on the 25th; last month ends before today and is not cut.
   */
  protected override readonly untilToday = true
  protected override readonly param = {
    reportparam: { orders: '', parid: 0, pagetype: 'erp', pagerow: '', pagenumber: 0, searchtype: 'listandcount' },
    conditionparam: { begindate: '', enddate: '', pageid: '', showtree: false, order: '' },
  }

  /** The figure by which the products are ranked: 0 money, 1 quantity. */
  rankIndex = 1
  /** The figure that the card of suppliers shows. */
  tinitVal = '金额'

  situation = new Card({
    powers: [21240],
    period: THIS_MONTH,
    blank: () => ({ data: purchaseTiles() }),
    // The blank `pagerow` replaces the 5 or 6 that the other cards' queries leave in `param`.
    load: card => this.fill(card, [
      this.ask({ pageid: 'kavrens_buy_order_statistics', ...this.daysOf(card.period) }, { pagerow: '' }),
      ({ sumdatasource }) => { if (sumdatasource) card.datasource = { data: purchaseTiles(sumdatasource) } },
    ]),
  })

  goods = new Card({
    powers: [2111],
    period: THIS_MONTH,
    blank: () => ({ list: { list1: [] as RankingRow[], list2: [] as RankingRow[] } }),
    load: (card) => {
      // `search` clears the card before `load` if the days differ, so this list belongs to the
      // current question. The two answers fill a half each and may come in either order.
      const { list } = card.datasource
      const asked = { pageid: 'buy_sta_gid', ...this.daysOf(card.period) }
      // The second query sets no `pagerow` and so takes over the 5 of the first.
      return this.fill(card,
        [this.ask(asked, { pagerow: 5, orders: ' qty  desc ' }),
          ({ datasource }) => { list.list1 = rankingOf(datasource, 'gfullname', 'qty', 'ufullname') }],
        [this.ask(asked, { orders: ' totalmoney  desc ' }),
          ({ datasource }) => { list.list2 = rankingOf(datasource, 'gfullname', 'totalmoney') }],
      )
    },
  })

  suppliers = new Card({
    powers: [2112],
    period: THIS_MONTH,
    /** The rows of each figure, by its name. */
    blank: (): Record<string, ChartRow[]> => ({}),
    load: (card) => {
      const days = this.daysOf(card.period)
      return this.fill(card,
        [this.ask({ pageid: 'kavrens_buy_sta_did_je', ...days }, { pagerow: 6 }), ({ datasource = [], sumdatasource }) => {
          const rows = datasource.map(({ dfullname, totalmoney }) => ({ name: dfullname, money: numberOf(totalmoney) }))
          // Six rows of 60, 50, 40, 30, 20 and 10 with a total of 215.5 become the first five and
          // a rest of 15.5.
          card.datasource.金额 = withRest(rows, 'money', sumdatasource?.totalmoney)
          this.tinitVal = '金额'
        }],
        [this.ask({ pageid: 'kavrens_buy_sta_did_sl', ...days }), ({ datasource = [], sumdatasource }) => {
          const rows = datasource.map(({ dfullname, qty }) => ({ name: dfullname, num: numberOf(qty) }))
          card.datasource.数量 = withRest(rows, 'num', sumdatasource?.qty)
        }],
      )
    },
  })

  /**
   * The places must match the section types of the layout, and `fill` names its queries by them.
   * The cards have to be initialized above this line.
   */
  override readonly cards = [this.situation, this.goods, this.suppliers]

  get supplierRows() {
    return this.suppliers.datasource[this.tinitVal] ?? []
  }

  /** The old figures stay until new ones have come. */
  override clearData() {}

  rankTypeChange(text: string) {
    this.rankIndex = text === '采购金额' ? 0 : 1
  }

  // The reports behind the cards

  itemClick() {
    this.openView('buyreporthistory', this.daysOf(this.situation.period))
  }

  buygoodsClick() {
    this.openView('saleranking', { pagename: 'buygoods', actionType: this.rankIndex, ...this.daysOf(this.goods.period) })
  }

  supplierClick() {
    this.openView('customerranking', { pagename: 'supplier', ...this.daysOf(this.suppliers.period) })
  }
}
