import { dayText } from '../dates'
import type { Fields } from '../fields'
import type { Call } from '../method'
import { sumMoney, sumQty, toMoney } from '../money'
import { countTotals, goodsTotals } from '../records/billmaker'
import {
  billHeader, billKinds, isGoodsBill, isSettlement, StockCheck, Transfer, type Bill, type BillHeader, type FeeLine,
} from '../records/bills'
import { Refusal } from '../refusal'
import { typed } from './fields'

/** The header as it was sent, with the names of the records that it points to. */
export function readHeader({ company, state }: Call, billtype: number, sent: Fields): BillHeader {
  const kind = billKinds[billtype]!
  const header = typed(billHeader(billtype, {}), { ...sent, billtype })
  const named = <Row extends { fullname: string }>(row: Row | undefined, title: string) => {
    if (!row) throw new Refusal(`${title}不存在或已被删除`)
    return row.fullname
  }
  const find = <Row extends object>(rows: Row[], key: keyof Row, id: unknown) => rows.find((row) => row[key] === id)

  header.billdate = header.billdate.slice(0, 10) || dayText(state.now())
  if (!/^\d{4}-\d\d-\d\d$/.test(header.billdate)) throw new Refusal('单据日期不正确')
  if (!header.cid) throw new Refusal('请录入经手人')
  header.cfullname = named(find(company.staff, 'cid', header.cid), '经手人')
  if (kind.dealers) {
    const title = kind.dealers === 1 ? '客户' : '供应商'
    if (!header.did) throw new Refusal(`请录入${title}!`)
    const dealer = find(company.dealers, 'did', header.did)
    header.dfullname = named(dealer?.groupid === kind.dealers && !dealer.isparent ? dealer : undefined, title)
  }
  const stores = billtype === Transfer ? ['sout', 'sin'] as const : kind.store ? [kind.store] : []
  for (const store of stores) {
    if (!header[`${store}id`]) throw new Refusal('请录入仓库!')
    header[`${store}fullname`] = named(find(company.stores, 'sid', header[`${store}id`]), '仓库')
  }
  if (billtype === Transfer && header.soutid === header.sinid) throw new Refusal('出库仓库与入库仓库相同不能调拨!')
  for (const at of [1, 2] as const) {
    const aid = header[`aid${at}`]
    if (aid) header[`afullname${at}`] = named(company.accounts.find((row) => row.aid === aid && row.bastype === 'bank'), '账户')
    else if (header[`money${at}`]) throw new Refusal('请选择收付款账户')
  }
  return header
}

/** The sums that a bill must hold; a client that adds up otherwise is refused. */
export function addUp(bill: Bill) {
  const { header, billtype } = bill
  const lines = bill.body0.datasource
  let sums: Partial<BillHeader>
  if (isSettlement(bill)) {
    const money = sumMoney([header.money1, header.money2])
    const cutoff = sumMoney(bill.body0.datasource.map((line) => line.cutofftotal))
    sums = { totalmoney: money, taxedmoney: money, discountmoney: money, discountmoney1: money, ...(lines.length ? { cutoffmoney: cutoff } : {}) }
  } else if (!isGoodsBill(bill)) {
    const money = sumMoney((lines as FeeLine[]).map((line) => line.totalmoney))
    sums = { billmoney: money, totalmoney: money, taxedmoney: money, discountmoney: money, discountmoney1: money }
  } else if (billtype === Transfer) {
    sums = { outqty: sumQty(bill.body0.datasource.map((line) => line.mqty)) }
  } else if (billtype === StockCheck) {
    sums = countTotals(bill.body0.datasource)
  } else {
    sums = goodsTotals(billtype, bill.body0.datasource)
    if (header.feecarrier) sums.billmoney = sumMoney([sums.taxedmoney!, header.feemoney])
  }
  for (const field of ['taxedmoney', 'billmoney'] as const) {
    const sum = sums[field]
    if (sum !== undefined && toMoney(header[field]) !== sum) {
      throw new Refusal(`单据金额${header[field]}与明细合计${sum}不符，请检查后重新提交`)
    }
  }
  Object.assign(header, sums)
}
