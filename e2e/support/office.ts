/*
 * Works as a second operator through calls to the service, without a browser page. `office` signs
 * in once, and the functions it returns share that session and the dealers and goods looked up at
 * the start.
 */
import type { Company } from '../../demo/records/company'
import { Purchase } from '../../demo/records/billkinds'
import { signInTo } from '../../demo/testing/testclient'
import { CUSTOMER } from './sale'

export const dealer = ({ dealers }: Company, name: string) => dealers.find(({ fullname }) => fullname === name)!

/** An operator at another phone: posts sales, purchases and returns, and asks for reports. */
export async function office(url: string, company: Company) {
  const { call } = await signInTo(url, 'admin', 'tf123456')
  const customer = dealer(company, CUSTOMER).did
  // The supplier is the dealer of the first purchase in the books, so the company must have at
  // least one.
  const supplier = company.bills.find(({ billtype }) => billtype === Purchase)!.header.did
  const goods = company.goods.find(({ fullname }) => fullname === '羊角锤')!
  return {
    async trade(billtype: number, money: number): Promise<{ billid: number, billcode: string }> {
      // One piece without a discount: each amount of the line and of the header equals `money`.
      const amounts = { totalmoney: money, discountmoney1: money, discountmoney: money, taxedmoney: money }
      const line = { gid: goods.gid, muid: goods.units[0]!.uid, mqty: 1, mprice: money, ...amounts }
      // Bill types below 600 go to the supplier, those from 600 on to the customer.
      const header = { billid: 0, did: billtype < 600 ? supplier : customer, cid: 1, soutid: 1, sinid: 1, taxedmoney: money, billmoney: money }
      const { type, msg, data } = await call('qx.erp.bll.bill.billbllmanager.post', { billtype, header, body0: { datasource: [line] } })
      // A refused bill comes back as an ordinary answer of type error, so it is turned into an
      // exception here.
      if (type === 'error') throw new Error(msg)
      return data
    },
    async fundFlow(billtypes: string): Promise<Record<string, unknown>[]> {
      const { data } = await call('qx.erp.bll.report.reportmanager.getdatalist', { conditionparam: { pageid: 'finance_foundsflow', billtypes }, reportparam: {} })
      return data.datasource
    },
  }
}
