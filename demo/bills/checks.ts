import { balances, Settlements } from '../books/arrears'
import { deliveryOf, FollowUps, storeOf } from '../books/followups'
import { Ledger, movements } from '../books/ledger'
import type { Fields } from '../fields'
import { cents } from '../money'
import {
  billKinds, Cost, Delivery, GoodsReceipt, isGoodsBill, isPosted, isSettlement, Sale, StockCheck, type Bill, type GoodsLine,
} from '../records/bills'
import type { Company } from '../records/company'
import { asTraded, variants } from '../records/goods'
import type { Sku } from '../records/sku'
import { Refusal } from '../refusal'

/** The company before and after a bill is posted, changed or deleted. */
interface Change {
  before: Company
  after: Company
  bill: Bill
  /** The same bill as it was stored before. */
  known?: Bill
}

const refuse = (type: string, message: string, { header: { billid, billtype } }: Bill, rows: { gfullname: string }[]) =>
  new Refusal(message, type, { header: { billid, billtype }, body0: rows })

const goodsLines = (bill: Bill | undefined) => bill && isGoodsBill(bill) ? bill.body0.datasource : []

/** Refuses what would break other bills or the stock. Operators can't override these checks. */
export function checkBooks(change: Change) {
  checkPaid(change.bill)
  checkFollowUps(change)
  checkSettlements(change)
  checkStock(change)
  checkCredit(change)
}

/** Cost and income bills are paid in full at once: nothing on them can be owed. */
function checkPaid({ billtype, header }: Bill) {
  const paid = cents(header.money1) + cents(header.money2)
  if (billtype >= Cost && paid !== cents(header.billmoney)) throw new Refusal('收付款总金额必须等于单据总金额!')
}

const named = ({ gfullname, deal1name, deal2name }: GoodsLine) => [gfullname, deal1name, deal2name].filter(Boolean).join(' ')

/**
 * The stock from which a line takes its goods. An older line may have been written while colours or sizes were switched
 * off (or on), and name no variant of today: it may take any variant of the product.
 */
function stockedAs({ goods, settings }: Company, line: GoodsLine, known?: Bill): Sku {
  const isOlder = line.frombilldetailid || goodsLines(known).some(({ billdetailid }) => billdetailid === line.billdetailid)
  if (!isOlder) return line
  const row = goods.find(({ gid }) => gid === line.gid)
  const isTraded = row && variants(asTraded(row, settings)).some(({ deal1id, deal2id }) => deal1id === line.deal1id && deal2id === line.deal2id)
  return isTraded ? line : { gid: line.gid }
}

/** Refuses a bill that takes more out of a store than it has. Only stock that the bill lowers is checked. */
function checkStock({ before, after, bill, known }: Change) {
  // What was counted holds, even if more has been sold since and the stock falls below 0.
  if (bill.billtype === StockCheck) return
  const stocks = [new Ledger(before), new Ledger(after)] as const
  const books = bill.billtype !== Sale
    ? [['book', 'negative_stock_error', '账面库存不足'] as const]
    : after.settings.AllowNegativeStockOrder ? [] : [['book', 'negative_orderstock_error', '库存不足'] as const]
  const touched = [bill, known].flatMap(row => goodsLines(row).flatMap(line =>
    movements(row!, line).map(({ sid }) => ({ line, sid }))))
  for (const [of, type, title] of [...books, ['shelf', 'negative_realstock_error', '实物库存不足'] as const]) {
    const short = touched.filter(({ line, sid }) => {
      const [was, is] = stocks.map(ledger => ledger.stock(stockedAs(after, line, known), sid)[of]) as [number, number]
      return is < 0 && is < was
    }).map(({ line }) => line)
    if (!short.length) continue
    const rows = [...new Map(short.map(line => [line.skuid, line])).values()]
    throw refuse(type, `${title}：${rows.map(named).join('、')}`, bill, rows)
  }
}

function checkCredit({ before, after, bill }: Change) {
  const { did } = bill.header
  const limit = after.dealers.find(dealer => dealer.did === did)?.creditlimit
  if (!limit || bill.billtype !== Sale || !isPosted(bill)) return
  const [was, is] = [before, after].map(company => balances(company).get(did) ?? 0) as [number, number]
  if (is > was && is > limit) throw refuse('credtlimit_error', `“${bill.header.dfullname}”应收${is}元，超出信用额度${limit}元`, bill, [])
}

/** No line of an order is delivered beyond its quantity or from another store, and no more is returned than was delivered. */
function checkFollowUps({ before, after, bill }: Change) {
  if (!isGoodsBill(bill)) return
  const isDelivery = [Delivery, GoodsReceipt].includes(bill.billtype)
  const orderid = bill.header.orderbillid || bill.header.billid
  const order = after.bills.find(({ header }) => header.billid === orderid)
  const current = order && isPosted(order) ? new Map(goodsLines(order).map(line => [line.billdetailid, line])) : new Map<number, GoodsLine>()
  const stray = isDelivery && isPosted(bill) && bill.body0.datasource.find(line => !current.has(line.frombilldetailid))
  if (stray) throw new Refusal(`“${stray.gfullname}”不在原单中，不能收发货`)
  const followUps = new FollowUps(after)
  const lines = [...goodsLines(before.bills.find(({ header }) => header.billid === orderid)), ...current.values()]
  if (order && !isPosted(order)) {
    const { billcode } = order.header
    if (lines.some(line => followUps.deliveredOf(line))) throw new Refusal(`单据${billcode}已有收发货，请先删除收发货单`)
    if (lines.some(line => followUps.returnedOf(line))) throw new Refusal(`单据${billcode}已有退货，请先删除退货单`)
  }
  const deliveredElsewhere = order && after.bills.some(row => isPosted(row) && row.billtype === deliveryOf[order.billtype]
    && row.header.orderbillid === orderid && storeOf(row).sid !== storeOf(order).sid)
  if (deliveredElsewhere) throw new Refusal(`单据${order.header.billcode}已有收发货，请先删除收发货单再更换仓库`)
  for (const line of lines) {
    const left = current.get(line.billdetailid)
    if (followUps.deliveredOf(line) > (left?.mqty ?? 0)) throw new Refusal(`“${line.gfullname}”的收发货数量超过原单数量`)
    if (left ? followUps.returnableOf(order!, left) < 0 : followUps.returnedOf(line)) throw new Refusal(`“${line.gfullname}”的退货数量超过原单已收发货的数量`)
  }
}

/** No bill is settled beyond its amount, or deleted while a receipt or payment settles it. */
function checkSettlements({ after, bill, known }: Change) {
  const settlements = new Settlements(after)
  const settledIds = [bill, known].flatMap(row => row && isSettlement(row) ? row.body0.datasource.map(line => line.frombillid) : [])
  for (const billid of new Set([bill.header.billid, ...settledIds])) {
    const row = after.bills.find(({ header }) => header.billid === billid)
    if (!row || !isGoodsBill(row)) continue
    const settled = settlements.byLines(billid)
    if (!isPosted(row) && settled) throw new Refusal(`单据${row.header.billcode}已有收付款，请先删除收付款单`)
    if (settlements.of(row).jremain < 0 || settled < 0) throw new Refusal(`单据${row.header.billcode}的结算金额超出未结金额`)
  }
}

/** Refuses unusual prices until the operator confirms them: then the client sends the bill again with the question's flag. */
export function checkPrices({ after, bill }: Change, sent: Fields) {
  if (!isGoodsBill(bill) || !billKinds[bill.billtype]!.arrears) return
  const sold = bill.body0.datasource.filter(line => !line.isgift && line.mqty)
  const ask = (type: string, flag: string, title: string, isOdd: (line: GoodsLine) => boolean) => {
    const rows = Number(sent[flag]) === 1 ? [] : sold.filter(isOdd)
    if (rows.length) throw refuse(type, title, bill, rows)
  }
  if (bill.billtype !== Sale) {
    ask('zeroprice_error', 'zeropricecontinue', '以下商品单价为0', line => !line.mprice)
    return
  }
  const goodsOf = (line: GoodsLine) => after.goods.find(({ gid }) => gid === line.gid)
  const lowest = (line: GoodsLine) => goodsOf(line)?.units.find(({ uid }) => uid === line.muid)?.lowestprice ?? 0
  ask('lowsaleprice_error', 'lowsalepricecontinue', '以下商品售价低于最低售价', line =>
    cents(line.taxedmoney) < cents(lowest(line) * line.mqty))
  ask('lowdiscount_error', 'lowdiscountcontinue', '以下商品低于最低折扣', line => line.discount < (goodsOf(line)?.lowestdiscount ?? 0))
  ask('saleprice_error', 'salepricecontinue', '以下商品售价为0或低于成本价', line =>
    !line.taxedmoney || cents(line.discountmoney) < cents(line.costmoney))
}
