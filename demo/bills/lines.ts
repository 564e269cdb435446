import { Ledger } from '../books/ledger'
import { number, records, type Fields } from '../fields'
import { tidyQty } from '../money'
import {
  blankFeeLine, blankGoodsLine, blankSettlementLine, Cost, CustomerPayment, isGoodsBill, isPosted, StockCheck, SupplierPayment, type BillLine,
  type FeeLine, type GoodsLine, type SettlementLine,
} from '../records/bills'
import type { Company } from '../records/company'
import { asTraded, variants } from '../records/goods'
import { goodsFields } from '../records/lines'
import { Refusal } from '../refusal'
import { typed } from './typed'

/** The lines of a bill as they were sent, with the names, units and codes of the records that they point to. */
export function readLines(company: Company, billtype: number, did: number, sent: unknown): BillLine[] {
  const rows = records(sent)
  if (billtype === CustomerPayment || billtype === SupplierPayment) return rows.map(row => settlementLine(company, did, row))
  if (billtype >= Cost) return rows.map(row => feeLine(company, billtype, row))
  const lines = rows.map(row => readGoodsLine(company, row))
  return billtype === StockCheck ? lines.map(withOffset) : lines
}

/** A line of a stock check with the difference between what was counted and what the books held. */
export const withOffset = (line: GoodsLine): GoodsLine => ({ ...line, offsetqty: tidyQty(line.mqty - line.paperqty) })

function readGoodsLine(company: Company, row: Fields): GoodsLine {
  const line = typed(blankGoodsLine(), row)
  const goods = company.goods.find(({ gid, isparent }) => gid === line.gid && !isparent)
  if (!goods) throw new Refusal(`商品“${line.gfullname}”不存在或已被删除`)
  const unit = goods.units.find(({ uid }) => uid === (line.muid || number(row.uid)))
  if (!unit) throw new Refusal(`商品“${goods.fullname}”没有单位“${line.mufullname}”`)
  const isSame = ({ deal1id, deal2id }: { deal1id: number, deal2id: number }) => deal1id === line.deal1id && deal2id === line.deal2id
  const isVariant = [goods, asTraded(goods, company.settings)].some(row => variants(row).some(isSame))
  if (!isVariant && !isPostedLine(company, line) && !new Ledger(company).variantsOf(goods).some(isSame)) throw new Refusal(`请选择商品“${goods.fullname}”的属性`)
  if (line.mqty < 0) throw new Refusal(`商品“${goods.fullname}”的数量不能为负数`)
  const qtyrate = postedRate(company, line, unit.uid) ?? unit.unitrate
  const known = { ...line, ...goodsFields(goods, unit, line.deal1id, line.deal2id), qtyrate, qty: tidyQty(line.mqty * qtyrate) }
  // Stock without a colour goes by the name that the service gave it when it was chosen.
  return isVariant ? known : { ...known, deal1name: line.deal1name, deal2name: line.deal2name }
}

function postedLine({ bills }: Company, billdetailid: number): GoodsLine | undefined {
  if (!billdetailid) return undefined
  for (const bill of bills) {
    const line = isPosted(bill) && isGoodsBill(bill) && bill.body0.datasource.find(row => row.billdetailid === billdetailid)
    if (line) return line
  }
}

/** Whether a line is posted, or made from a posted one: then it keeps its colour and size, even if these are switched off by now. */
const isPostedLine = (company: Company, { frombilldetailid, billdetailid }: GoodsLine) => !!frombilldetailid || !!postedLine(company, billdetailid)

/** The rate with which a line, or the line that it was made from, was posted in this unit. The product may have another by now. */
const postedRate = (company: Company, { gid, billdetailid, frombilldetailid }: GoodsLine, uid: number) =>
  [frombilldetailid, billdetailid].map(id => postedLine(company, id)).find(line => line?.gid === gid && line.muid === uid)?.qtyrate

function settlementLine({ bills }: Company, did: number, row: Fields): SettlementLine {
  const line = typed(blankSettlementLine(), row)
  const bill = bills.find(({ header }) => header.billid === line.frombillid)
  if (!bill || !isPosted(bill) || bill.header.did !== did) throw new Refusal(`单据“${line.frombillcode}”已不在待结算单据中`)
  return { ...line, frombilltype: bill.billtype, frombillcode: bill.header.billcode }
}

function feeLine({ accounts }: Company, billtype: number, row: Fields): FeeLine {
  const line = typed(blankFeeLine(), row)
  const kind = billtype === Cost ? 'fee' : 'otherincome'
  const account = accounts.find(({ aid, bastype }) => aid === line.aid && bastype === kind)
  if (!account) throw new Refusal(`“${line.afullname}”不存在或已被删除`)
  return { ...line, code: account.code, afullname: account.fullname }
}
