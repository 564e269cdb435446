import type { BillHeader } from '@/core/bills/BillHeader'
import type { BillLine } from '@/core/bills/BillLine'
import { goodsKey, priceListKey } from '@/core/bills/lineKeys'
import { ApiResult } from '@/services/ApiResult'
import { billService, type GoodsPrice } from '@/services/billService'

interface Bill {
  readonly billtype: number
  readonly header: BillHeader
  readonly list: BillLine[]
  getStoreid(): number
  /** The lines' entries of the price list; empty ones where it has none. */
  setGoodsPrice(lines: BillLine[], prices: GoodsPrice[]): void
  hold(work: Promise<unknown>): void
  latest<T>(name: string, call: Promise<T>): Promise<T>
  showFailure(error: unknown, fallback: string): void
  showConfirm(title: string, content: string): Promise<boolean>
  onHideListItemEditPouop(): void
}

/** Lines that wait for prices, and whether these are to replace others. */
interface Wanted { lines: BillLine[], renewing: boolean }

/** The prices of the goods on a bill. They count only for the dealer and the store they were asked for. */
export class GoodsPrices {
  private asked = 0
  private underWay = 0
  private failed: Wanted[] = []

  constructor(private readonly bill: Bill) {}

  get loading(): boolean {
    return this.underWay > 0
  }

  /** Some did not come, for lines that are still there. */
  get missing(): boolean {
    return this.failed.some(({ lines }) => lines.some(line => this.bill.list.includes(line)))
  }

  /** The line never had one. */
  lacks(line: BillLine): boolean {
    return this.failed.some(({ lines, renewing }) => !renewing && lines.includes(line))
  }

  reload() {
    const { list } = this.bill
    for (const { lines, renewing } of this.failed.splice(0)) {
      const left = lines.filter(line => list.includes(line))
      if (left.length) this.load(left, renewing)
    }
  }

  /** A price that the operator types needs no other. */
  forget(line: BillLine) {
    for (const wanted of this.failed) wanted.lines = wanted.lines.filter(other => other !== line)
  }

  /** The dealer has changed. The question waits until the selector has left the screen, and the bill for its answer. */
  offerNew() {
    const { bill } = this
    const moment = new Promise(done => setTimeout(done, 100))
    bill.hold(bill.latest('new prices', moment).then(async () => {
      if (!bill.list.length || !await bill.showConfirm('', '往来单位已改变,是否替换商品当前单价?')) return
      bill.onHideListItemEditPouop()
      this.load([...bill.list], true)
    }))
  }

  /** New prices for lines that have some are no matter of the next dealer: the operator is asked anew. */
  load(lines: BillLine[], renewing = false) {
    const { bill, bill: { billtype, list, header: { did } } } = this
    const sid = bill.getStoreid()
    const call = billService.getGoodsPriceList({ did, sid, billtype, goods: lines.map(goodsKey) })
    this.underWay++
    bill.hold(bill.latest(`prices ${++this.asked}`, call)
      .then(({ data }) => {
        const sameDealer = bill.header.did === did
        if (bill.list !== list || (renewing && !sameDealer)) return
        if (!sameDealer || bill.getStoreid() !== sid) return this.load(lines, renewing)
        if (!data) throw new ApiResult('error')
        bill.setGoodsPrice(lines, lines.map(line => data.pricelist?.[priceListKey(line)] ?? {}))
      })
      .catch((error: unknown) => {
        this.failed.push({ lines, renewing })
        bill.showFailure(error, '获取商品价格失败，请核对单价')
        throw error
      })
      .finally(() => this.underWay--))
  }
}
