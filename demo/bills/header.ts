import { dayAfter, dayText } from '../dates'
import type { Fields } from '../fields'
import type { Call } from '../method'
import { toMoney } from '../money'
import { billHeader, billKinds, Transfer, type Bill, type BillHeader } from '../records/bills'
import { totalsOf } from '../records/totals'
import { Refusal } from '../refusal'
import { typed } from './typed'

/** The header as it was sent, with the names of the records that it points to. */
export function readHeader({ company, state }: Call, billtype: number, sent: Fields): BillHeader {
  const kind = billKinds[billtype]!
  const header = typed(billHeader(billtype, {}), { ...sent, billtype })
  const named = <Row extends { fullname: string }>(row: Row | undefined, title: string) => {
    if (!row) throw new Refusal(`${title}不存在或已被删除`)
    return row.fullname
  }
  const find = <Row extends object>(rows: Row[], key: keyof Row, id: unknown) => rows.find(row => row[key] === id)

  header.billdate = header.billdate.slice(0, 10) || dayText(state.now())
  // Lists count the days back to the first bill: from a day that there isn't, such as one of the year 0001, they would never end.
  if (dayAfter(header.billdate, 0) !== header.billdate) throw new Refusal('单据日期不正确')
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
    if (aid) header[`afullname${at}`] = named(company.accounts.find(row => row.aid === aid && row.bastype === 'bank'), '账户')
    else if (header[`money${at}`]) throw new Refusal('请选择收付款账户')
  }
  return header
}

/** Writes the sums of the lines into the header, and refuses the bill if the client came to other sums. */
export function addUp(bill: Bill) {
  const { header } = bill
  const totals = totalsOf(bill)
  for (const field of ['taxedmoney', 'billmoney'] as const) {
    const sum = totals[field]
    if (sum !== undefined && toMoney(header[field]) !== sum) throw new Refusal(`单据金额${header[field]}与明细合计${sum}不符，请检查后重新提交`)
  }
  Object.assign(header, totals)
}
