import { cents, tidyQty, yuan } from '../money'
import { billKinds, isGoodsBill, Purchase, PurchaseReturn, Sale, SaleReturn, type Bill, type GoodsLine } from '../records/bills'

export const saleTypes = [Sale, SaleReturn]
export const buyTypes = [Purchase, PurchaseReturn]

/** A line of a sale, a purchase or a return. `sign` is -1 for returns, which are subtracted. */
export interface Traded {
  bill: Bill<GoodsLine>
  line: GoodsLine
  sign: number
}

export const tradedLines = (bills: Bill[]): Traded[] => bills.filter(isGoodsBill)
  .flatMap(bill => bill.body0.datasource.map(line => ({ bill, line, sign: billKinds[bill.billtype]!.arrears })))

/** The sums of the lines: number of bills, quantity in base units, money before and with tax, cost and profit. */
export function turnover(lines: Traded[]) {
  let [qty, money, taxed, cost] = [0, 0, 0, 0]
  for (const { line, sign } of lines) {
    qty += line.qty * sign
    money += cents(line.discountmoney) * sign
    taxed += cents(line.taxedmoney) * sign
    cost += cents(line.costmoney) * sign
  }
  return {
    number: new Set(lines.map(({ bill }) => bill.header.billid)).size,
    qty: tidyQty(qty), money: yuan(money), taxedmoney: yuan(taxed), cost: yuan(cost), profit: yuan(money - cost),
  }
}

/** The rows in groups: those with the same key, such as the same product, come together. */
export function grouped<Row, Key>(rows: Row[], keyOf: (row: Row) => Key): Map<Key, Row[]> {
  const groups = new Map<Key, Row[]>()
  for (const row of rows) {
    const group = groups.get(keyOf(row))
    if (group) group.push(row)
    else groups.set(keyOf(row), [row])
  }
  return groups
}
