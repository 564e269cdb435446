import { arrearsMoved, balances, Settlements } from '../books/arrears'
import { FollowUps } from '../books/followups'
import { Ledger } from '../books/ledger'
import { dayText, timeText } from '../dates'
import { cents, yuan } from '../money'
import type { Account } from '../records/accounts'
import { isSettlement, newBill, Posted, Purchase, Sale, type Bill, type BillHeader, type BillLine } from '../records/bills'
import type { Company } from '../records/company'
import type { Dealer } from '../records/dealers'
import { fileBill } from '../records/filing'
import { asTraded, variants, type Goods } from '../records/goods'
import type { Staff } from '../records/staff'
import type { Store } from '../records/stores'
import { totalsOf } from '../records/totals'
import { Dice } from './dice'

/** A variant of a product, with the stock (`full`) up to which the shop buys it. */
interface Item {
  goods: Goods
  gid: number
  deal1id: number
  deal2id: number
  full: number
}

/**
 * Stores the made-up bills of the starting company. Products, customers and staff are those that the company has now, as
 * operators may have changed them.
 */
export class Desk {
  readonly dice: Dice
  readonly ledger: Ledger
  readonly settlements: Settlements
  readonly followUps: FollowUps
  readonly items: Item[]
  readonly customers: Dealer[]
  readonly suppliers: Dealer[]
  readonly stores: Store[]
  clock = new Date()
  private readonly owed: Map<number, number>

  constructor(readonly company: Company) {
    this.dice = new Dice(604 + company.bills.length)
    this.ledger = new Ledger(company)
    this.settlements = new Settlements(company)
    this.followUps = new FollowUps(company)
    this.items = company.goods.filter(goods => !goods.isparent && !goods.flag && goods.units.length)
      .flatMap(goods => variants(asTraded(goods, company.settings)).map(({ deal1id, deal2id, deal1name, deal2name }) => ({
        goods, gid: goods.gid, deal1id, deal2id, full: fullStock(goods, deal1name, deal2name),
      })))
    const dealers = company.dealers.filter(dealer => !dealer.isparent && !dealer.flag)
    this.customers = dealers.filter(dealer => dealer.groupid === 1)
    this.suppliers = dealers.filter(dealer => dealer.groupid === 2)
    this.stores = company.stores.filter(store => !store.flag)
    this.owed = balances(company)
  }

  /** The stock in the books, with what has been bought but not received yet. */
  stock = (item: Item, store?: Store) => this.ledger.stock(item, store?.sid).book

  /** What can be taken out of a store: neither sold already nor still on its way from the supplier. */
  available(item: Item, store: Store) {
    const { book, shelf } = this.ledger.stock(item, store.sid)
    return Math.min(book, shelf)
  }

  givesCredit = ({ did, creditlimit }: Dealer, money: number) => !creditlimit || (this.owed.get(did) ?? 0) + money <= creditlimit

  staff(position: string): Staff {
    const present = this.company.staff.filter(staff => !staff.flag)
    const fitting = present.filter(staff => staff.position === position)
    return this.dice.pick(fitting.length ? fitting : present)
  }

  clerk(cid: number): Staff {
    return this.company.staff.find(staff => staff.cid === cid) ?? this.staff('业务员')
  }

  account(code: string): Account | undefined {
    return this.company.accounts.find(account => account.code === code && !account.flag)
  }

  paid(code: string, money: number): Partial<BillHeader> {
    const { aid, fullname } = this.account(code) ?? this.company.accounts.find(account => account.bastype === 'bank')!
    return { aid1: aid, afullname1: fullname, money1: money }
  }

  file(billtype: number, staff: Staff, header: Partial<BillHeader>, lines: BillLine[]): Bill {
    const did = header.did ?? 0
    const before = this.owed.get(did) ?? 0
    const bill = newBill(billtype, {
      status: Posted, billdate: dayText(this.clock), createtime: timeText(this.clock), cid: staff.cid, cfullname: staff.fullname,
      oldarap: before, ...header,
    }, lines)
    Object.assign(bill.header, totalsOf(bill))
    fileBill(this.company, bill)
    if (isSettlement(bill)) Object.assign(bill.header, { artotal: before, aptotal: before })
    if (billtype === Sale || billtype === Purchase) bill.bydelivery = !!this.company.settings.EnableReceiveAndDeliveryByEnterprice
    this.owed.set(did, yuan(cents(before) + arrearsMoved(bill)))
    for (const books of [this.ledger, this.settlements, this.followUps]) books.post(bill)
    return bill
  }
}

/** Where a variant has no colour or size, as these are switched off, it stands for all of them. */
const fullStock = ({ initstock }: Goods, deal1name: string, deal2name: string) => initstock
  .filter(stock => (!deal1name || stock.deal1name === deal1name) && (!deal2name || stock.deal2name === deal2name))
  .reduce((sum, { initqty }) => sum + initqty, 0)
