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
  /** Takes the entries that the price list has for the lines. Where it has none, the entry is empty. */
  setGoodsPrice(lines: BillLine[], prices: GoodsPrice[]): void
  hold(work: Promise<unknown>): void
  latest<T>(name: string, call: Promise<T>): Promise<T>
  showFailure(error: unknown, fallback: string): void
  showConfirm(title: string, content: string): Promise<boolean>
  onHideListItemEditPouop(): void
}

/**
 * A request for the prices of these lines that is under way or has failed. `renewing` means that the lines have prices,
 * which are to be replaced.
 */
interface Wanted { lines: BillLine[], renewing: boolean, answer: Promise<void>, failed: boolean }

/**
 * Fetches the prices of a bill's lines. They depend on the dealer and the store, so prices that were fetched for
 * another dealer or store are not used.
 */
export class GoodsPrices {
  private asked = 0
  private wanted: Wanted[] = []

  constructor(private readonly bill: Bill) {}

  get loading(): boolean {
    return this.wanted.some(({ failed }) => !failed)
  }

  /** Some prices failed to load, for lines that are still on the bill. */
  get missing(): boolean {
    return this.wanted.some(({ lines, failed }) => failed && this.isListed(lines))
  }

  /** Some lines have no price yet. They count as 0 in the total. */
  get incomplete(): boolean {
    return this.wanted.some(({ lines, renewing }) => !renewing && this.isListed(lines))
  }

  /** The line has no price yet. */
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
      // A line without a price is asked for once only: a second answer would replace its discount.
      const left = lines.filter(line => list.includes(line) && !(renewing && this.lacks(line)))
      if (left.length) this.load(left, renewing)
    }
  }

  /**
   * Waits until each line has a price. Prices that failed to load are asked for once more; if they fail again, this
   * rejects.
   */
  async complete() {
    if (this.incomplete) this.reload()
    while (this.loading) await Promise.all(this.wanted.filter(({ failed }) => !failed).map(({ answer }) => answer))
    // The price of a line that was added meanwhile may have failed.
    if (this.missing) throw new ApiResult('error')
  }

  /** These lines have got their price, from the price list or from the operator. Earlier requests for them are settled. */
  forget(priced: BillLine[]) {
    for (const wanted of this.wanted) wanted.lines = wanted.lines.filter(line => !priced.includes(line))
  }

  /** The lines keep the prices that they have: prices that were to replace them are not asked for again. */
  keepPresent() {
    for (const wanted of this.wanted) if (wanted.renewing) wanted.lines = []
  }

  /**
   * Asks whether to replace the prices, after the dealer has changed. The question waits until the selector has left
   * the screen, and the bill is not stored before it is answered.
   */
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

  /**
   * Fetches prices, and does so again if the dealer or the store has changed meanwhile. After a change of the dealer,
   * prices that were to replace others are dropped instead: the operator is asked again for the new dealer.
   */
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
    this.forget(lines)
  }
}
