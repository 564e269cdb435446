import { afterAll, beforeAll, beforeEach, expect } from 'vitest'
import { toMoney } from '../money'
import { Sale } from '../records/bills'
import { startDemo } from '../server'
import { signInTo, type Reply } from './testclient'

export type CallService = Awaited<ReturnType<typeof signInTo>>['call']

/**
 * A demo service of its own for a test. An operator who may do everything is signed in, and the clock stands at
 * 25 December 2026 until the test moves it.
 */
export class BillDesk {
  clock = new Date(2026, 11, 25, 15, 30)
  call!: CallService
  private service!: Awaited<ReturnType<typeof startDemo>>

  async open() {
    this.service = await startDemo({ port: 0, root: '.', now: () => this.clock, say: () => {} })
  }

  close = () => this.service.close()

  async reset() {
    this.service.demo.reset()
    this.call = (await this.signIn('admin', 'tf123456')).call
  }

  signIn = (username: string, password: string) => signInTo(this.service.url, username, password)

  get company() { return this.service.demo.company }

  bill = (verb: string, payload: object) => this.call(`qx.erp.bll.bill.billbllmanager.${verb}`, payload)

  report = (pageid: string, condition: object = {}, paging: object = {}) =>
    must(this.call('qx.erp.bll.report.reportmanager.getdatalist', { conditionparam: { pageid, ...condition }, reportparam: { pagerow: 99, ...paging } }))

  goods = (name: string) => this.company.goods.find(({ fullname }) => fullname === name)!
  dealer = (name: string) => this.company.dealers.find(({ fullname }) => fullname === name)!

  /** A line as a bill page sends it. `unit` counts the product's units, the base unit being 0. */
  line(name: string, mqty: number, mprice: number, unit = 0, more: object = {}) {
    const { gid, units } = this.goods(name)
    const money = toMoney(mqty * mprice)
    return {
      gid, muid: units[unit]!.uid, mqty, mprice, discount: 100, totalmoney: money, discountmoney1: money, discountmoney: money,
      taxedmoney: money, ...more,
    }
  }

  document(billtype: number, dealer: string, lines: ReturnType<BillDesk['line']>[], more: object = {}) {
    const money = toMoney(lines.reduce((sum, { taxedmoney }) => sum + taxedmoney, 0))
    const { did } = this.dealer(dealer)
    const header = { billid: 0, did, cid: 1, soutid: 1, sinid: 1, taxedmoney: money, billmoney: money, feecarrier: 0, ...more }
    return { billtype, header, body0: { datasource: lines } }
  }

  /** What sales and purchases change: the product's stock in the first store, and what the dealer owes or is owed. */
  async figures(dealer: string, name: string) {
    const { gid, units } = this.goods(name)
    const { did, groupid } = this.dealer(dealer)
    const uid = units[0]!.uid
    const stock = await must(this.call('qx.erp.bll.bas.goods.getqtylistbygoods', { sid: 1, billtype: Sale, ginfos: [{ gid, uid }] }))
    const { qty, realqty } = stock[`${gid}_0_0_${uid}`]
    const { total } = await must(this.call(`qx.erp.bll.bill.arapbll.get${groupid === 1 ? 'ar' : 'ap'}total`, { did }))
    return { qty, realqty, total }
  }

  /** What an account holds. */
  async held(aid: number): Promise<number> {
    const { datasource } = await this.report('finance_cash_bank')
    return datasource.find((row: { aid: number }) => row.aid === aid)._total
  }
}

/** One desk for all tests of a file. The service starts anew before each test. */
export function useBillDesk() {
  const desk = new BillDesk()
  beforeAll(() => desk.open())
  afterAll(() => desk.close())
  beforeEach(() => desk.reset())
  return desk
}

/** The data of a call that must succeed. */
export async function must(reply: Promise<Reply>) {
  const { type, msg, data } = await reply
  expect([type, msg]).toEqual(['normal', ''])
  return data
}
