import { Ledger } from '../books/ledger'
import { dayFrom } from '../dates'
import { cents, sumMoney, yuan } from '../money'
import {
  Cost, CustomerPayment, Income, Purchase, PurchaseReturn, Sale, SaleReturn, StockCheck, SupplierPayment, Transfer,
} from '../records/bills'
import { Dice } from '../start/dice'
import { must, type BillDesk, type CallService } from './billdesk'

const [CASH, BANK] = [5, 7]

/** Products are traded in units of which the store has more than this, so that it never runs out on a working day. */
const ENOUGH = 25

/** Confirms unusual prices before the service asks about them. */
const confirmed = { salepricecontinue: 1, lowsalepricecontinue: 1, lowdiscountcontinue: 1, zeropricecontinue: 1 }

interface Document { billtype: number, header: object, body0: { datasource: object[] } }

/**
 * Lets several operators write bills of every type, with all that can stand on one. Each bill is also stored as a draft
 * and as a deleted one, which no figure may count.
 */
export class BusyMonth {
  private readonly dice: Dice
  private call!: CallService

  constructor(private readonly desk: BillDesk, seed: number) {
    this.dice = new Dice(seed)
  }

  /**
   * Each operator works one day in ten, while the shop's own trade goes on every day. Colours and sizes are switched on and
   * off in between.
   */
  async run(first: Date, last: Date, operators: CallService[]) {
    for (let day = first; day <= last; day = dayFrom(day, 10)) {
      this.desk.clock = new Date(day.getTime() + 15 * 3_600_000)
      // With the first question of a day, the service makes up the shop's trade since the last one.
      await this.desk.report('stock_select')
      Object.assign(this.desk.company.settings, { Deal1Enable: this.dice.chance(0.5), Deal2Enable: this.dice.chance(0.5) })
      for (this.call of operators) await this.workDay()
    }
    this.desk.clock = new Date(last.getTime() + 18 * 3_600_000)
  }

  private bill = (verb: string, payload: object) => must(this.call(`qx.erp.bll.bill.billbllmanager.${verb}`, payload))

  private async workDay() {
    const [customer, supplier] = [1, 2].map(groupid => this.dice.pick(this.desk.company.dealers.filter(row =>
      row.groupid === groupid && !row.isparent && !row.creditlimit)).did) as [number, number]
    const purchase = await this.write(Purchase, this.goodsLines(), { did: supplier, sinid: 1 }, this.paid(4))
    await this.follow('createbizbill', { billid: purchase, billtype: Purchase })
    await this.write(PurchaseReturn, this.goodsLines(), { did: supplier, soutid: 1 })

    const sale = await this.write(Sale, this.goodsLines(), { did: customer, soutid: 1, feecarrier: 1, feemoney: 12.5 }, this.paid(30.1))
    // The customer pays more than the bill and gets change.
    await this.write(Sale, this.goodsLines(), { did: customer, soutid: 1, feeaid: CASH, feemoney: 8, afmoney: 8 }, this.paid(99_999))
    await this.follow('createbizbill', { billid: sale, billtype: Sale })
    await this.follow('createreturnbill', { frombillid: sale, frombilltype: Sale }, this.paid(3.3))
    await this.write(SaleReturn, this.goodsLines(), { did: customer, sinid: 2 })

    await this.settle(CustomerPayment, customer)
    await this.settle(SupplierPayment, supplier)
    await this.fees(Cost, 'fee')
    await this.fees(Income, 'otherincome')
    await this.bill('transfermoney', { aoutid: BANK, ainid: CASH, money: '12.34' })

    await this.write(Transfer, this.goodsLines(), { soutid: 1, sinid: 2 })
    await this.write(StockCheck, this.goodsLines().map(line => ({ ...line, paperqty: this.dice.between(0, 5) })), { sinid: 2 })
    const { gid, deal1id, deal2id, muid: uid } = this.goodsLines()[0]!
    await this.bill('stockcheckwithsinglegood', { gid, deal1id, deal2id, uid, sid: 1, paperqty: 1, realqty: this.dice.between(0, 4), costprice: '' })
  }

  private write(billtype: number, lines: { taxedmoney: number }[], header: { feecarrier?: number, feemoney?: number, [more: string]: unknown }, paid: object = {}) {
    const taxedmoney = sumMoney(lines.map(line => line.taxedmoney))
    const billmoney = header.feecarrier ? sumMoney([taxedmoney, header.feemoney ?? 0]) : taxedmoney
    return this.post({ billtype, header: { billid: 0, cid: this.dice.between(1, 8), ...header, ...paid, taxedmoney, billmoney }, body0: { datasource: lines } })
  }

  /** Posts a bill, after the same has been saved as a draft and posted and deleted once. */
  private async post(document: Document): Promise<number> {
    const { billtype } = document
    const asked = { ...document, header: { ...document.header, ...confirmed } }
    await this.bill('save', asked)
    await this.bill('deletebilltf', { ...await this.bill('post', asked), billtype })
    return (await this.bill('post', asked)).billid
  }

  /** Posts the delivery, or the return, that the service makes of a bill. */
  private async follow(verb: string, order: object, paid: object = {}) {
    const { billtype, header, body0 } = await this.bill(verb, order)
    await this.post({ billtype, header: { ...header, ...paid }, body0 })
  }

  private paid = (money: number) => ({ aid1: CASH, money1: money, aid2: BANK, money2: yuan(Math.round(cents(money) / 3)) })

  /** Lines in any unit, with discounts, tax and a share of the bill's discount; the last one is a gift. */
  private goodsLines() {
    const { dice } = this
    const ledger = new Ledger(this.desk.company)
    const stocked = this.desk.company.goods.filter(({ isparent }) => !isparent).flatMap(goods => ledger.variantsOf(goods).map((variant) => {
      const { book, shelf } = ledger.stock({ gid: goods.gid, ...variant }, 1)
      return { goods, variant, units: goods.units.filter(({ unitrate }) => unitrate * ENOUGH < Math.min(book, shelf)) }
    })).filter(({ units }) => units.length)
    // Half of the lines have a colour or size, though few products do.
    const withAttributes = stocked.filter(({ goods }) => goods.deal1s.length)
    return [0, 0, 1].map((isgift) => {
      const { goods, variant: { barcodeend: _, ...variant }, units } = dice.pick(withAttributes.length && dice.chance(0.5) ? withAttributes : stocked)
      const unit = dice.pick(units)
      const [mqty, discount, tax] = [dice.between(1, 3), dice.pick([100, 85]), dice.pick([0, 13])]
      const mprice = isgift ? 0 : unit.presaleprice
      const totalmoney = yuan(Math.round(cents(mprice) * mqty))
      const discountmoney1 = yuan(Math.round(cents(totalmoney) * discount / 100))
      const cutofftaxedmoney = isgift ? 0 : dice.pick([0, 0.37])
      const taxedmoney = yuan(Math.round(cents(discountmoney1) * (1 + tax / 100)) - cents(cutofftaxedmoney))
      const discountmoney = yuan(Math.round(cents(taxedmoney) / (1 + tax / 100)))
      return {
        gid: goods.gid, ...variant, muid: unit.uid, mqty, mprice, discount, tax, isgift, totalmoney, discountmoney1, cutofftaxedmoney, taxedmoney,
        discountmoney, taxmoney: yuan(cents(taxedmoney) - cents(discountmoney)),
      }
    })
  }

  /** Posts a payment on account, and one that settles the dealer's oldest open bill, of which 5 cents are let off. */
  private async settle(billtype: number, did: number) {
    const { datasource: [open] } = await this.bill('loaddatalist', { conditionparam: { did, billtype }, reportparam: {} })
    await this.post({ billtype, header: { billid: 0, cid: 1, did, aid1: CASH, money1: 50, taxedmoney: 50 }, body0: { datasource: [] } })
    const sign = [SaleReturn, PurchaseReturn].includes(open.frombilltype) ? -1 : 1
    const totalmoney = yuan((cents(open.jremain) - 5) * sign)
    const lines = [{ ...open, totalmoney, cutofftotal: 0.05 * sign }]
    await this.post({ billtype, header: { billid: 0, cid: 1, did, aid1: BANK, money1: totalmoney, taxedmoney: totalmoney }, body0: { datasource: lines } })
  }

  private async fees(billtype: number, bastype: string) {
    const { aid } = this.dice.pick(this.desk.company.accounts.filter(row => row.bastype === bastype && !row.isparent))
    const money = yuan(this.dice.between(1000, 9999))
    const header = { billid: 0, cid: 1, aid1: CASH, money1: money, taxedmoney: money, billmoney: money }
    await this.post({ billtype, header, body0: { datasource: [{ aid, totalmoney: money }] } })
  }
}
