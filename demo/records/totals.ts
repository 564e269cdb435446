import { sumMoney, sumQty } from '../money'
import {
  billKinds, FundTransfer, isGoodsBill, isSettlement, StockCheck, Transfer, type Bill, type BillHeader, type FeeLine, type GoodsLine,
} from './bills'

/** The totals of a stock check: the counted quantity, and by how much it is above and below the books. */
function stockCheckTotals(lines: GoodsLine[]): Partial<BillHeader> {
  const differences = lines.map(line => line.offsetqty)
  return {
    qty: sumQty(lines.map(line => line.mqty)),
    offsetinqty: sumQty(differences.filter(qty => qty > 0)), offsetoutqty: sumQty(differences.filter(qty => qty < 0).map(qty => -qty)),
  }
}

export function goodsTotals(billtype: number, lines: GoodsLine[]) {
  const sum = (field: 'totalmoney' | 'discountmoney' | 'discountmoney1' | 'taxmoney' | 'taxedmoney' | 'cutofftaxedmoney') =>
    sumMoney(lines.map(line => line[field]))
  const qty = sumQty(lines.map(line => line.mqty))
  const [taxedmoney, cutoff] = [sum('taxedmoney'), sum('cutofftaxedmoney')]
  return {
    qty, [billKinds[billtype]!.store === 'sout' ? 'outqty' : 'inqty']: qty,
    totalmoney: sum('totalmoney'), discountmoney: sum('discountmoney'), discountmoney1: sum('discountmoney1'),
    taxmoney: sum('taxmoney'), taxedmoney, billmoney: taxedmoney, cutofftaxedmoney: cutoff,
    // The discount without its tax: a printed bill takes it off the goods, and then adds the tax.
    cutoffmoney: sumMoney([sum('discountmoney1'), -sum('discountmoney')]),
  }
}

/** The money fields of a bill without products. It has neither discount nor tax, so they are all the same. */
const plain = (money: number) => ({ totalmoney: money, taxedmoney: money, discountmoney: money, discountmoney1: money })

/** The sums that a bill's header must have. */
export function totalsOf(bill: Bill): Partial<BillHeader> {
  const { header, billtype, body0: { datasource: lines } } = bill
  if (billtype === FundTransfer) return { ...plain(header.totalmoney), billmoney: header.totalmoney }
  if (isSettlement(bill)) {
    const cutoff = sumMoney(bill.body0.datasource.map(line => line.cutofftotal))
    return { ...plain(sumMoney([header.money1, header.money2])), ...lines.length ? { cutoffmoney: cutoff } : {} }
  }
  if (!isGoodsBill(bill)) {
    const money = sumMoney((lines as FeeLine[]).map(line => line.totalmoney))
    return { ...plain(money), billmoney: money }
  }
  if (billtype === Transfer) return { outqty: sumQty(bill.body0.datasource.map(line => line.mqty)) }
  if (billtype === StockCheck) return stockCheckTotals(bill.body0.datasource)
  const totals = goodsTotals(billtype, bill.body0.datasource)
  return header.feecarrier ? { ...totals, billmoney: sumMoney([totals.taxedmoney, header.feemoney]) } : totals
}
