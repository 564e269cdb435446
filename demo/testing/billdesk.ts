import { expect } from 'vitest'
import { toMoney } from '../money'
import { startDemo } from '../server'
import { signInTo, type Reply } from './testclient'

export type CallService = Awaited<ReturnType<typeof signInTo>>['call']

/** The service on Christmas Day 2026, until its clock is moved, with an operator signed in who may do everything. */
export class BillDesk {
  clock = new Date(2026, 11, 25, 15, 30)
  call!: CallService
  private service!: Awaited<ReturnType<typeof startDemo>>

  static async open() {
    const desk = new BillDesk()
    desk.service = await startDemo({ port: 0, root: '.', now: () => desk.clock, say: () => {} })
    return desk
  }

  close = () => this.service.close()

  async reset() {
    this.service.demo.reset()
    this.call = (await this.signIn('admin', 'tf123456')).call
  }

  signIn = (username: string, password: string) => signInTo(this.service.url, username, password)

  get company() { return this.service.demo.company }

  bill = (verb: string, payload: object) => this.call(`qx.erp.bll.bill.billbllmanager.${verb}`, payload)

  goods = (name: string) => this.company.goods.find(({ fullname }) => fullname === name)!
  dealer = (name: string) => this.company.dealers.find(({ fullname }) => fullname === name)!

  /** A line as a bill page sends it, in the unit asked for. */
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

  /** What sales and purchases move, as the service's own answers give it. */
  async figures(dealer: string, name: string) {
    const { gid, units } = this.goods(name)
    const { did, groupid } = this.dealer(dealer)
    const uid = units[0]!.uid
    const stock = await must(this.call('qx.erp.bll.bas.goods.getqtylistbygoods', { sid: 1, billtype: 604, ginfos: [{ gid, uid }] }))
    const { qty, realqty } = stock[`${gid}_0_0_${uid}`]
    const { total } = await must(this.call(`qx.erp.bll.bill.arapbll.get${groupid === 1 ? 'ar' : 'ap'}total`, { did }))
    return { qty, realqty, total }
  }

  /** What an account holds. */
  async held(aid: number): Promise<number> {
    const { datasource } = await must(this.call('qx.erp.bll.report.reportmanager.getdatalist', {
      conditionparam: { pageid: 'finance_cash_bank' }, reportparam: { pagerow: 99 },
    }))
    return datasource.find((row: { aid: number }) => row.aid === aid)._total
  }
}

export async function must(reply: Promise<Reply>) {
  const { type, msg, data } = await reply
  expect([type, msg]).toEqual(['normal', ''])
  return data
}
