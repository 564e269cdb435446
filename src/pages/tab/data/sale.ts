/*
 * Loads the figures of five cards about sales and holds them for drawing. Each card has a blank
 * datasource and a load that pairs requests with functions, which put the answers into that
 * datasource; the inherited fill takes these pairs. The days asked for follow from the card's own
 * period, and the click handlers pass the same period on, so a report opens for the days of its
 * card.
 */
import { type ChartFigure, type ChartRow, earliestFirst, toCents } from '@/components/charts/chartRows'
import type { RankingRow } from '@/components/charts/XRanking.vue'
import { config } from '@/core/config'
import { DateRangePresets } from '@/core/DateRangePresets'
import { numberOf } from '@/core/decimals'
import { date, yuan } from '@/core/formatter'
import { firstPage } from '@/services/paging'
import { BoardBase, Card, type CardQuery, type Days } from './BoardBase'
import { rankingOf, tilesOf, withRest } from './figures'

/**
 * A card with this period makes the trend go back six months and ask by month. The record shared
 * by the board's queries starts with its days, too.
 */
const BY_MONTH = 30

/**
 * Called without sums this gives the tiles of a blank card, and with the sums of an answer the
 * filled ones.
 */
const saleTiles = tilesOf(['销售笔数', 'salecount'], ['金额', 'totalmoney', yuan], ['毛利', 'profit', yuan])
const customerTiles = tilesOf(['成交客户数', 'dealernumber'], ['客单价', 'dealderprice', yuan], ['新增客户数', 'adddeadlernumber'])

/** Each figure of the staff has a report of its own. */
const staffReports: [metric: string, report: string, field: string, figure: ChartFigure][] = [
  ['金额', 'je', 'salediscountmoney', 'money'],
  ['毛利', 'ml', 'profit', 'total'],
  ['笔数', 'bs', 'number', 'num'],
  ['回款', 'hk', 'sktotal', 'back'],
]

/** The days of the trend: the last eight, or all since this day six months ago. */
function trendDays(period: number): Days {
  if (period !== BY_MONTH) {
    // The range has more fields, which must not get into the record that all queries of the board share.
    const { begindate, enddate } = DateRangePresets.getDateRange(2)
    return { begindate, enddate }
  }
  const today = new Date()
  // A month below 0 counts back into the year before: in January 0 - 6 gives -6, which Date takes
  // as July of last year.
  const begin = new Date(today.getFullYear(), today.getMonth() - 6, today.getDate())
  return { begindate: date(begin, 'yyyy-MM-dd'), enddate: date(today, 'yyyy-MM-dd') }
}

export class SaleBoard extends BoardBase {
  override title = '销售分析'
  protected override readonly param = {
    reportparam: firstPage(),
    conditionparam: { ...this.daysOf(BY_MONTH), pageid: '', rankType: 1, rankflag: 1, datetype: '', showtree: false },
  }

  /** The figure by which the products are ranked: 0 money, 1 quantity. */
  goodsRankIndex = 0
  /** The figure that the card of staff shows. */
  tinitVal = '金额'

  summary = new Card({
    powers: [2002],
    blank: () => ({ data: saleTiles() }),
    load: card => this.fill(card, [
      this.ask({ pageid: 'kavrens_sale_order_statistics', ...this.daysOf(card.period) }, { orders: '' }),
      ({ sumdatasource }) => { card.datasource = { data: saleTiles(sumdatasource) } },
    ]),
  })

  trend = new Card({
    powers: [9002],
    blank: () => ({ rows: [] as ChartRow[] }),
    load: (card) => {
      const byMonth = card.period === BY_MONTH
      // Reads the company's settings anew: they say whether the operator may see profits.
      config.getErpCfg(true)
      return this.fill(card, [
        this.ask(
          { pageid: 'kavrens_sale_order_statistics_list', ...trendDays(card.period), datetype: byMonth ? '1' : '' },
          { orders: '', pagerow: byMonth ? 6 : 7 },
        ),
        ({ datasource = [] }) => {
          // A date of null or undefined becomes an empty string, as String alone would turn it
          // into the word "null" or "undefined".
          const rows = datasource.map(({ date, salecount, totalmoney, profit }) =>
            ({ date: String(date ?? ''), num: numberOf(salecount), money: numberOf(totalmoney), total: toCents(numberOf(profit)) }))
          card.datasource = { rows: earliestFirst(rows) }
        },
      ])
    },
  })

  /**
   * Asks the same report twice for the same days, once ranked by money and once by quantity, so
   * that rankTypeChange can switch between the lists without a new request.
   */
  goods = new Card({
    powers: [2010],
    blank: () => ({ list: { list1: [] as RankingRow[], list2: [] as RankingRow[] } }),
    load: (card) => {
      // Each of the two answers sets its own half of this object, so neither wipes out the other,
      // whichever comes first.
      const { list } = card.datasource
      const asked = { pageid: 'sale_sta_gid', ...this.daysOf(card.period) }
      return this.fill(card,
        [this.ask({ ...asked, rankflag: 1 }, { pagerow: 5, orders: 'totalmoney desc' }),
          ({ datasource }) => { list.list1 = rankingOf(datasource, 'gfullname', 'totalmoney') }],
        [this.ask({ ...asked, rankflag: 0 }, { orders: 'qty desc' }),
          ({ datasource }) => { list.list2 = rankingOf(datasource, 'gfullname', 'qty', 'ufullname') }],
      )
    },
  })

  customers = new Card({
    powers: [2012],
    blank: () => ({ data: customerTiles(), list: { list1: [] as RankingRow[] } }),
    load: card => this.fill(card, [
      this.ask({ pageid: 'kavrens_sale_sta_did', ...this.daysOf(card.period) }, { pagerow: 5, orders: '' }),
      ({ datasource, sumdatasource }) => {
        // Tiles and ranking come from one answer and are replaced together, so they don't show
        // different loads.
        card.datasource = { data: customerTiles(sumdatasource), list: { list1: rankingOf(datasource, 'dfullname', 'salediscountmoney') } }
      },
    ]),
  })

  /**
   * Sends one request for each entry of staffReports. The answers share one datasource but write
   * under different names, so their order doesn't matter to it.
   */
  staff = new Card({
    powers: [2013],
    /** The rows of each figure, by its name. */
    blank: (): Record<string, ChartRow[]> => ({}),
    load: card => this.fill(card, ...staffReports.map(([metric, report, field, figure]): CardQuery => [
      this.ask({ pageid: `kavrens_sale_sta_cidrank_${report}`, ...this.daysOf(card.period) }, { pagerow: 5, orders: '' }),
      ({ datasource = [], sumdatasource }) => {
        // The key is computed, so that a chart finds the number under its own figure: for '毛利' a
        // row { cfullname: 'A', profit: 12 } becomes { name: 'A', total: 12 }.
        const rows = datasource.map(row => ({ name: row.cfullname, [figure]: numberOf(row[field]) }))
        // The request asks for five rows, so the report's own sum goes along to withRest; the rows
        // alone needn't add up to it.
        card.datasource[metric] = withRest(rows, figure, sumdatasource?.[field])
        // The answer about money brings the card back to '金额', even if the operator had chosen
        // another figure before the load.
        if (figure === 'money') this.tinitVal = metric
      },
    ])),
  })

  /**
   * Has to stand below the cards: class fields are set in the order in which they are written, and
   * further up these would still be undefined.
   */
  override readonly cards = [this.summary, this.trend, this.goods, this.customers, this.staff]

  /**
   * Names the profit only where ViewCost is set. The settings are taken as config holds them; it
   * is the trend's load that has them read anew.
   */
  get salelegends() {
    return config.getErpCfg().ViewCost ? ['笔数', '金额', '毛利'] : ['笔数', '金额']
  }

  /**
   * Empty until the report of the chosen figure has been answered, since the blank datasource has
   * no names in it.
   */
  get staffRows() {
    return this.staff.datasource[this.tinitVal] ?? []
  }

  /**
   * Every text but '销售金额' counts as quantity. salegoods passes the index on as actionType, so the
   * value matters beyond this card.
   */
  rankTypeChange(text: string) {
    this.goodsRankIndex = text === '销售金额' ? 0 : 1
  }

  // The reports behind the cards

  saleClick() {
    this.openView('saledetail', { type: 'bill', ...this.daysOf(this.summary.period) })
  }

  salegoods() {
    this.openView('saleranking', { pagename: 'salegoods', ...this.daysOf(this.goods.period), actionType: this.goodsRankIndex })
  }

  /**
   * Shares its view with staffrank; only pagename tells the two apart.
   */
  customerrank() {
    this.openView('customerranking', { pagename: 'customer', ...this.daysOf(this.customers.period) })
  }

  staffrank() {
    this.openView('customerranking', { pagename: 'staff', ...this.daysOf(this.staff.period) })
  }
}
