import { cents, yuan } from '../money'
import { isPosted, Sale, type Bill, type GoodsLine } from './bills'
import type { Company } from './company'

/** The posted sales of some days, both included. */
export function salesBetween({ bills }: Company, begindate: string, enddate: string) {
  return bills.filter((bill) => bill.billtype === Sale && isPosted(bill)
    && bill.header.billdate >= begindate && bill.header.billdate <= enddate) as Bill<GoodsLine>[]
}

/** How many they are, what they came to, and what was earned on them. */
export function salesFigures(sales: Bill<GoodsLine>[]) {
  let money = 0
  let profit = 0
  for (const { header, body0 } of sales) {
    money += cents(header.billmoney)
    profit += cents(header.discountmoney)
    for (const line of body0.datasource) profit -= cents(line.costmoney)
  }
  return { salecount: sales.length, totalmoney: yuan(money), profit: yuan(profit) }
}
