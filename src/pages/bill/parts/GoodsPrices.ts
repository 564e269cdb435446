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

/** Lines whose prices were asked for and aren't there, and whether these are to replace others. */
interface Wanted { lines: BillLine[], renewing: boolean, answer: Promise<void>, failed: boolean }

/** The prices of the goods on a bill. They count only for the dealer and the store they were asked for. */
export class GoodsPrices {
  private asked = 0
  private wanted: Wanted[] = []

  constructor(private readonly bill: Bill) {}

  get loading(): boolean {
    return this.wanted.some(({ failed }) => !failed)
  }

  /** Some did not come, for lines that are still there. */
  get missing(): boolean {
    return this.wanted.some(({ lines, failed }) => failed && this.isListed(lines))
  }

  /** Lines that never had a price count as 0 in what the bill comes to. */
  get incomplete(): boolean {
    return this.wanted.some(({ lines, renewing }) => !renewing && this.isListed(lines))
  }

  /** The line never had one. */
  lacks(line: BillLine): boolean {
    return this.wanted.some(({ lines, renewing }) => !renewing && lines.includes(line))
  }

  private isListed(lines: BillLine[]): boolean {
    return lines.some(line => this.bill.list.includes(line))
  }

  reload() {
    const { list } = this.bill
    const failed = this.wanted.filter(wanted => wanted.failed)
    this.wanted = this.wanted.filter(wanted => !wanted.failed)
    for (const { lines, renewing } of failed) {
      const left = lines.filter(line => list.includes(line))
      if (left.length) this.load(left, renewing)
    }
  }

  /** Ends when each line has its price: one that did not come is asked for again. Fails where it still doesn't come. */
  async complete() {
    if (this.incomplete) this.reload()
    while (this.loading) await Promise.all(this.wanted.filter(({ failed }) => !failed).map(({ answer }) => answer))
  }

  /** A price that the operator types needs no other. */
  forget(line: BillLine) {
    for (const wanted of this.wanted) wanted.lines = wanted.lines.filter(other => other !== line)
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

  load(lines: BillLine[], renewing = false) {
    const { bill } = this
    const answer = this.fetch(lines, renewing).then(() => {
      this.wanted = this.wanted.filter(other => other !== wanted)
    }, (error: unknown) => {
      wanted.failed = true
      bill.showFailure(error, '获取商品价格失败，请核对单价')
      throw error
    })
    const wanted = this.wanted[this.wanted.push({ lines, renewing, answer, failed: false }) - 1]!
    bill.hold(answer)
  }

  /** New prices for lines that have some are no matter of the next dealer: the operator is asked anew. */
  private async fetch(lines: BillLine[], renewing: boolean): Promise<void> {
    const { bill, bill: { billtype, list, header: { did } } } = this
    const sid = bill.getStoreid()
    const call = billService.getGoodsPriceList({ did, sid, billtype, goods: lines.map(goodsKey) })
    const { data } = await bill.latest(`prices ${++this.asked}`, call)
    const sameDealer = bill.header.did === did
    if (bill.list !== list || (renewing && !sameDealer)) return
    if (!sameDealer || bill.getStoreid() !== sid) return this.fetch(lines, renewing)
    if (!data) throw new ApiResult('error')
    bill.setGoodsPrice(lines, lines.map(line => data.pricelist?.[priceListKey(line)] ?? {}))
  }
}
