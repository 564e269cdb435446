/*
 * Loads two cards about the warehouse: what went in and out during the card's period, and the
 * present stock. Each load gives the inherited fill its requests together with the functions that
 * write the answers into the card's datasource. As clearData does nothing here, these functions
 * alone decide when old figures give way.
 */
import type { RankingRow } from '@/components/charts/XRanking.vue'
import { yuan } from '@/core/formatter'
import { firstPage } from '@/services/paging'
import { BoardBase, Card, type CardQuery } from './BoardBase'
import { rankingOf, tilesOf } from './figures'

const movementTiles = tilesOf(['出库数', 'outcount'], ['入库数', 'incount'])
const stockTiles = tilesOf(['品类库存数', 'goodscount'], ['库存总数', 'realqty'], ['库存金额', 'costmoney', yuan])

export class WareBoard extends BoardBase {
  override title = '仓库分析'
  protected override readonly untilToday = true
  protected override readonly param = {
    reportparam: firstPage({ pagerow: '' }),
    conditionparam: { begindate: '', enddate: '', pageid: '' },
  }

  outbound = new Card({
    powers: [2504],
    blank: () => ({ data: movementTiles() }),
    // An answer without sums leaves the tiles as they are.
    load: card => this.fill(card, [
      this.ask({ pageid: 'kavrens_stock_in_out_statistics', ...this.daysOf(card.period) }, { pagerow: '' }),
      ({ sumdatasource }) => { if (sumdatasource) card.datasource = { data: movementTiles(sumdatasource) } },
    ]),
  })

  balance = new Card({
    powers: [2501],
    blank: () => ({ data: stockTiles(), list: { list1: [] as RankingRow[], list2: [] as RankingRow[] } }),
    load: (card) => {
      // The balance is asked for without days, so the card's period has no effect on it.
      const now = { pageid: 'kavrens_inventory_balance', begindate: '', enddate: '' }
      const ranked = (list: 'list1' | 'list2', orders: string, field: string, unit?: string): CardQuery => [
        this.ask(now, { pagerow: 5, orders }),
        ({ datasource, sumdatasource }) => {
          card.datasource.list[list] = rankingOf(datasource, 'gfullname', field, unit)
          // The two requests differ only in their sort order, so either answer may set the tiles,
          // while each fills a list of its own.
          card.datasource.data = stockTiles(sumdatasource)
        },
      ]
      return this.fill(card,
        ranked('list1', 'realqty  desc ', 'realqty', 'ufullname'),
        ranked('list2', 'costmoney  desc ', 'costmoney'),
      )
    },
  })

  override readonly cards = [this.outbound, this.balance]

  /** The old figures stay until new ones have come. */
  override clearData() {}

  // The reports behind the cards

  itemClick() {
    this.openView('datainoutdetail', this.daysOf(this.outbound.period))
  }

  stockClick() {
    this.openView('stockquery')
  }
}
