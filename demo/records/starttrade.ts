/*
 * Fills a company's books with invented trade, made by chance but bound to its goods, dealers and
 * stock. `trade` walks through the days; for each, `workDay` queues jobs and runs them in order
 * while `clock` moves forward. A job draws up one bill, or none if it finds nothing to do, and
 * hands it to `file`, which also posts it to the ledger. Later jobs depend on that, since they
 * read quantities, costs and open bills as the earlier ones left them.
 */
import { dayFrom, dayText, timeText } from '../dates'
import { cents, sumMoney, yuan } from '../money'
import type { Account } from './accounts'
import { openBills } from './arrears'
import { dealerFields, fileBill, goodsLine, goodsTotals } from './billmaker'
import {
  Cancelled, Cost, Draft, Income, isPosted, Payment, Purchase, PurchaseReturn, Receipt, Sale, SaleReturn, Transfer, Waiting,
  type Bill, type BillHeader, type GoodsLine, type SettlementLine,
} from './bills'
import type { Company } from './company'
import type { Dealer } from './dealers'
import { Dice } from './dice'
import type { Goods } from './goods'
import { Ledger } from './ledger'
import type { Staff } from './staff'
import type { Store } from './stores'

/** Runs the shop day by day, from `first` up to this moment: it buys before it sells, and collects what it is owed. */
export function trade(company: Company, first: Date, now: Date) {
  const shop = new Shop(company)
  // Operators may have cleared their records.
  if (!shop.canTrade) return
  // Today stays out of the loop because its work has to end at `now`. At six in the morning it
  // opens at three, halfway from midnight; from 17:00 on it opens at 08:30 like other days.
  const today = dayFrom(now, 0)
  for (let day = first; day < today; day = dayFrom(day, 1)) shop.workDay(day, hour(day, 8.5), hour(day, 17.75))
  // Whoever looks at six in the morning sees sales of today, too.
  shop.workDay(today, Math.min(hour(today, 8.5), (today.getTime() + now.getTime()) / 2), now.getTime())
}

/** What lies on the desk: drafts, a bill called off and an order from the online shop. */
export function leaveUnfinished(company: Company, now: Date) {
  new Shop(company).leaveUnfinished(now)
}

const hour = (day: Date, hours: number) => day.getTime() + hours * 3_600_000

/** Works with the records as they stand, whatever operators have made of them since the start. */
class Shop {
  private readonly dice: Dice
  private readonly ledger: Ledger
  private readonly goods: Goods[]
  private readonly customers: Dealer[]
  private readonly suppliers: Dealer[]
  private readonly stores: Store[]
  private clock = new Date()

  constructor(private readonly company: Company) {
    // The number given to the dice follows the count of bills, so a shop made after more bills
    // were filed starts from a different one.
    this.dice = new Dice(604 + company.bills.length)
    this.ledger = new Ledger(company)
    this.goods = company.goods.filter((goods) => !goods.isparent && !goods.flag)
    const dealers = company.dealers.filter((dealer) => !dealer.isparent && !dealer.flag)
    this.customers = dealers.filter((dealer) => dealer.groupid === 1)
    this.suppliers = dealers.filter((dealer) => dealer.groupid === 2)
    this.stores = company.stores.filter((store) => !store.flag)
  }

  get canTrade() {
    // Jobs pick from these lists without checking that they hold anything, so an empty one must
    // stop the trade beforehand.
    return [this.goods, this.customers, this.suppliers].every((rows) => rows.length)
  }

  workDay(day: Date, opens: number, closes: number) {
    const weekday = day.getDay()
    // Jobs are only queued here and run below, once their number is known. The order of the queue
    // is the order of the day: purchases and transfers come before the sales that need the stock.
    const work: (() => void)[] = []
    if (weekday === 1 || weekday === 4) work.push(...this.suppliers.map((supplier) => () => this.restock(supplier)))
    if (weekday === 2 || weekday === 5) work.push(() => this.fillShop())
    const sales = weekday === 0 ? this.dice.between(4, 6) : this.dice.between(6, 11)
    for (let sale = 0; sale < sales; sale++) work.push(() => this.sell())
    if (this.dice.chance(0.3)) work.push(() => this.takeBack())
    for (let visits = this.dice.between(1, 2); visits > 0; visits--) work.push(() => this.collect())
    if (weekday === 3) work.push(...this.suppliers.map((supplier) => () => this.pay(supplier)))
    if (weekday === 5 && this.dice.chance(0.7)) work.push(() => this.sendBack())
    work.push(...this.expenses(day))

    const pause = (closes - opens) / work.length
    work.forEach((job, at) => {
      // Each job gets a slot of equal length and a random moment in it, so times rise with the
      // queue. From 08:30 to 17:45 are 555 minutes; with 15 jobs a slot lasts 37, and the third
      // job falls between 09:44 and 10:21.
      this.clock = new Date(opens + pause * (at + this.dice.roll()))
      job()
    })
  }

  leaveUnfinished(now: Date) {
    this.clock = now
    this.sell({ status: Draft, remark: '客户待确认数量' })
    this.sell({ status: Draft })
    this.sell({ status: Waiting, fromsys: 1, remark: '请上午送到' })
    this.sell({ status: Cancelled, remark: '开错客户，作废' })
  }

  private staff(position: string): Staff {
    const present = this.company.staff.filter((staff) => !staff.flag)
    const fitting = present.filter((staff) => staff.position === position)
    return this.dice.pick(fitting.length ? fitting : present)
  }

  private clerk(cid: number): Staff {
    return this.company.staff.find((staff) => staff.cid === cid) ?? this.staff('业务员')
  }

  private account(code: string): Account | undefined {
    return this.company.accounts.find((account) => account.code === code && !account.flag)
  }

  private file<Line extends Bill['body0']['datasource'][number]>(
    billtype: number, staff: Staff, header: Partial<BillHeader>, lines: Line[],
  ) {
    // `header` is spread last, so a caller can replace the date, the clerk or any other default.
    const bill = fileBill(this.company, billtype, {
      billdate: dayText(this.clock), createtime: timeText(this.clock), cid: staff.cid, cfullname: staff.fullname, ...header,
    }, lines) as Bill
    this.ledger.post(bill)
    return bill
  }

  private paid(code: string, money: number): Partial<BillHeader> {
    // If the account is gone or flagged, the first bank account takes its place; the company must
    // have one then.
    const { aid, fullname } = this.account(code) ?? this.company.accounts.find((account) => account.bastype === 'bank')!
    return { aid1: aid, afullname1: fullname, money1: money }
  }

  private sell(unfinished?: Partial<BillHeader>) {
    const customer = this.dice.pick(this.customers)
    const level = this.company.levels.find((row) => row.dealertypeid === customer.dealertypeid)
    const wholesale = level?.salepricetype === '2'
    const store = this.stores[wholesale && this.dice.chance(0.7) ? 0 : 1] ?? this.stores[0]!
    const lines: GoodsLine[] = []
    for (let wanted = this.dice.between(1, wholesale ? 5 : 3); wanted > 0; wanted--) {
      const goods = this.dice.pick(this.goods)
      const unit = goods.units[0]!
      const mprice = wholesale ? yuan(cents(unit.presaleprice * level.discount)) : unit.retailprice
      const worth = wholesale ? this.dice.between(120, 900) : this.dice.between(20, 120)
      // Aims at a value, but takes no more than half of the store's stock. Worth 300 at a price of
      // 12.5 gives 24; with 30 in stock it becomes 15, and with 1 in stock 0.
      const qty = Math.min(Math.max(1, Math.round(worth / mprice)), Math.floor(this.ledger.qty(goods.gid, store.sid) / 2))
      // A product that is short in stock or already on the bill is dropped without another pick,
      // so a bill may have fewer lines than wanted.
      if (qty < 1 || lines.some((line) => line.gid === goods.gid)) continue
      lines.push(goodsLine(goods, unit, store, qty, mprice, this.ledger.cost(goods.gid)))
    }
    if (!lines.length) return
    const totals = goodsTotals(Sale, lines)
    // The index is the customer's `dealertypeid`: types 0 and 1 pay at once, type 2 half the time
    // and type 3 in about 15 of 100 sales.
    const paysNow = this.dice.chance([1, 1, 0.5, 0.15][customer.dealertypeid]!)
    this.file(Sale, this.clerk(customer.defaultclerk), {
      ...dealerFields(customer), ...totals, soutid: store.sid, soutfullname: store.fullname,
      ...(paysNow && !unfinished ? this.paid(this.dice.pick(['10101', '10202', '10203']), totals.billmoney!) : {}),
      ...unfinished,
    }, lines)
  }

  /** A customer brings back part of what a recent sale held. */
  private takeBack() {
    const sales = this.company.bills.filter((bill) => bill.billtype === Sale && isPosted(bill)).slice(-40) as Bill<GoodsLine>[]
    if (!sales.length) return
    const sale = this.dice.pick(sales)
    // Only the first line of the sale is taken back. Its product, unit or store may have been
    // removed since, and then nothing is returned.
    const [sold] = sale.body0.datasource
    const goods = this.goods.find((row) => row.gid === sold?.gid)
    const unit = goods?.units.find((row) => row.uid === sold!.muid)
    const store = this.stores.find((row) => row.sid === sale.header.soutid)
    if (!goods || !unit || !store) return
    // A quarter of the quantity, rounded down but at least 1: 10 sold gives 2, 3 sold gives 1.
    const qty = Math.max(1, Math.floor(sold!.mqty / 4))
    const line = goodsLine(goods, unit, store, qty, sold!.mprice, this.ledger.cost(goods.gid))
    const totals = goodsTotals(SaleReturn, [line])
    const { did, dfullname, contactor, phone, addr, billid, billcode } = sale.header
    this.file(SaleReturn, this.clerk(sale.header.cid), {
      did, dfullname, contactor, phone, addr, ...totals, sinid: store.sid, sinfullname: store.fullname,
      frombillid: billid, frombillcode: billcode, isreturn: 1,
      remark: this.dice.pick(['规格买错', '外包装破损', '工地用剩退回']),
      ...(sale.header.money1 ? this.paid('10101', totals.billmoney!) : {}),
    }, [line])
  }

  private goodsOf(supplier: Dealer) {
    // Suppliers are tied to goods only by name: the first brand whose name occurs in the
    // supplier's name counts. Renaming either can change what is bought from whom.
    const brand = this.company.brands.find(({ fullname }) => supplier.fullname.includes(fullname))
    return this.goods.filter((goods) => goods.brandid === brand?.brandid)
  }

  /** Fills the main store up again, in whole packs. */
  private restock(supplier: Dealer) {
    const store = this.stores[0]!
    const lines = this.goodsOf(supplier).flatMap((goods) => {
      const missing = goods.initqty - this.ledger.qty(goods.gid)
      // With an initial quantity of 100, a lack of 25 is left alone and one of 26 is bought.
      if (missing <= goods.initqty * 0.25) return []
      const unit = goods.units.at(-1)!
      const mprice = yuan(cents(unit.prebuyprice * (0.98 + this.dice.roll() * 0.05)))
      // Packs are rounded up, so 26 lacking in packs of 12 makes 3 packs, or 36. The cost is per
      // base unit: a pack at 60 costs 5 each.
      return [goodsLine(goods, unit, store, Math.ceil(missing / unit.unitrate), mprice, mprice / unit.unitrate)]
    })
    if (!lines.length) return
    this.file(Purchase, this.staff('采购'), {
      ...dealerFields(supplier), ...goodsTotals(Purchase, lines), sinid: store.sid, sinfullname: store.fullname,
    }, lines)
  }

  private sendBack() {
    const supplier = this.dice.pick(this.suppliers)
    const store = this.stores[0]!
    const choices = this.goodsOf(supplier)
    if (!choices.length) return
    const goods = this.dice.pick(choices)
    const unit = goods.units[0]!
    if (this.ledger.qty(goods.gid, store.sid) < 10) return
    const line = goodsLine(goods, unit, store, this.dice.between(1, 5), unit.prebuyprice, this.ledger.cost(goods.gid))
    this.file(PurchaseReturn, this.staff('采购'), {
      ...dealerFields(supplier), ...goodsTotals(PurchaseReturn, [line]), soutid: store.sid, soutfullname: store.fullname,
      remark: '质量问题退厂',
    }, [line])
  }

  /** Carries goods from the main store to the shop where its shelves run low. */
  private fillShop() {
    const [main, shop] = this.stores
    if (!main || !shop) return
    const lines = this.goods.flatMap((goods) => {
      const full = goods.initstock.find((stock) => stock.sid === shop.sid)?.initqty ?? 0
      const qty = Math.min(full - this.ledger.qty(goods.gid, shop.sid), Math.floor(this.ledger.qty(goods.gid, main.sid) / 2))
      // At least half of the full quantity must move. With 40 as full and 12 left, 28 are needed:
      // 100 in the main store allows that, but 30 allows only 15, and nothing is carried.
      return qty > 0 && qty >= full / 2 ? [goodsLine(goods, goods.units[0]!, main, qty, 0, this.ledger.cost(goods.gid))] : []
    })
    if (!lines.length) return
    this.file(Transfer, this.staff('仓管'), {
      soutid: main.sid, soutfullname: main.fullname, sinid: shop.sid, sinfullname: shop.fullname,
      outqty: lines.reduce((total, line) => total + line.mqty, 0), remark: '门市补货',
    }, lines)
  }

  private collect() {
    // Tries up to five customers and settles with the first who has something due, so a visit may
    // end without a receipt.
    for (let calls = 5; calls > 0; calls--) {
      const customer = this.dice.pick(this.customers)
      if (!this.due(customer, 6).length) continue
      this.settle(Receipt, customer, 6, this.dice.pick(['10201', '10202', '10203']))
      return
    }
  }

  private pay(supplier: Dealer) {
    if (this.due(supplier, 14).length) this.settle(Payment, supplier, 14, '10201')
  }

  private due(dealer: Dealer, days: number) {
    // The dates are compared as text. On the 20th with 6 days, `before` is the 14th, so the newest
    // bill that counts is from the 13th.
    const before = dayText(dayFrom(this.clock, -days))
    return openBills(this.company, dealer.did).filter(({ bill, jremain }) => jremain > 0 && bill.header.billdate < before)
  }

  /** Settles what is due in full; odd cents are waived now and then. */
  private settle(billtype: number, dealer: Dealer, days: number, account: string) {
    const lines = this.due(dealer, days).slice(0, 4).map(({ bill: { header }, jremain }): SettlementLine => {
      // What is waived is the part below one yuan: of 128.37 owed, 0.37 is cut and 128 paid. The
      // two add up to `jremain`, so nothing of the bill stays open.
      const cutofftotal = this.dice.chance(0.3) ? yuan(cents(jremain) % 100) : 0
      return {
        frombillid: header.billid, frombilltype: header.billtype, frombillcode: header.billcode,
        billmoney: header.billmoney, jremain, totalmoney: yuan(cents(jremain) - cents(cutofftotal)), cutofftotal,
      }
    })
    const money = sumMoney(lines.map((line) => line.totalmoney))
    this.file(billtype, this.staff(billtype === Receipt ? '业务员' : '会计'), {
      ...dealerFields(dealer), totalmoney: money, taxedmoney: money, discountmoney: money, discountmoney1: money,
      cutoffmoney: sumMoney(lines.map((line) => line.cutofftotal)), ...this.paid(account, money),
    }, lines)
  }

  private expenses(day: Date) {
    // Returns jobs rather than booking at once, because `file` takes the date from `clock`, which
    // `workDay` sets just before each job runs.
    const work: (() => void)[] = []
    const spend = (code: string, money: number, account: string, remark = '') =>
      work.push(() => this.book(Cost, code, money, account, remark))
    if (day.getDay() === 6) spend('40101', this.dice.between(180, 460), '10101', '本周送货油费、过路费')
    if (day.getDate() === 1) spend('40102', 12_500, '10201', '仓库及门市租金')
    if (day.getDate() === 10) spend('40103', 46_800, '10201', '上月工资')
    if (day.getDate() === 15) spend('40104', this.dice.between(980, 1650) + 0.37, '10201')
    if (day.getDate() % 9 === 0) spend('40105', this.dice.between(45, 260), '10202')
    if (day.getDate() % 11 === 0) {
      work.push(() => this.book(Income, '40201', this.dice.between(60, 180), '10101', '废纸箱、废铁'))
    }
    return work
  }

  private book(billtype: number, code: string, totalmoney: number, account: string, remark: string) {
    const fee = this.account(code)
    // The kind of expense or income is an account of its own; without it nothing is booked,
    // whereas a paying account that is gone is replaced in `paid`.
    if (!fee) return
    const { aid, fullname } = fee
    this.file(billtype, this.staff('会计'), {
      totalmoney, taxedmoney: totalmoney, discountmoney: totalmoney, discountmoney1: totalmoney, billmoney: totalmoney,
      ...this.paid(account, totalmoney), remark,
    }, [{ aid, code, afullname: fullname, totalmoney }])
  }
}
