import { openBills } from '../books/arrears'
import { matches } from '../conditions'
import { text, type Fields } from '../fields'
import { listQuery, pageOf } from '../listing'
import { needView, type Call, type Methods } from '../method'
import { billKinds, isSettlement, type Bill } from '../records/bills'
import { seesBill } from '../records/staff'

const bills = 'qx.erp.bll.bill.billbllmanager'

const within = (day: string, { begindate, enddate }: Fields) =>
  (!text(begindate) || day >= text(begindate)) && (!text(enddate) || day <= text(enddate))

/** The bills of one order, with the receipts and payments that settle any of them, and the other way round. */
function relatedBills(all: Bill[], billid: number) {
  const bill = all.find(({ header }) => header.billid === billid)
  if (!bill) return []
  const settles = (row: Bill) => isSettlement(row) ? row.body0.datasource.map((line) => line.frombillid) : []
  const orderOf = ({ header }: Bill) => header.orderbillid || header.billid
  const named = settles(bill)
  if (named.length) return all.filter(({ header }) => named.includes(header.billid))
  const family = all.filter((row) => orderOf(row) === orderOf(bill))
  const ids = family.map(({ header }) => header.billid)
  return all.filter((row) => row !== bill && (family.includes(row) || settles(row).some((id) => ids.includes(id))))
}

export const billListMethods: Methods = {
  [`${bills}.getrelationdatalist`](call: Call) {
    const query = listQuery(call.data)
    const { condition } = query
    needView(call, Number(condition.billtype))
    const rows = relatedBills(call.company.bills, Number(condition.billid))
      .filter((bill) => within(bill.header.billdate, condition) && seesBill(call.operator, bill)).reverse()
      .map(({ billtype, header: { billid, billdate, billcode, status, cfullname, taxedmoney } }) =>
        ({ billid, billtype, billdate, billcode, billname: billKinds[billtype]!.name, status, cfullname, taxedmoney }))
    return pageOf(rows, query)
  },

  /** A dealer's bills that a receipt or payment can settle. */
  [`${bills}.loaddatalist`](call: Call) {
    const query = listQuery(call.data)
    const { condition } = query
    needView(call, Number(condition.billtype))
    const rows = openBills(call.company, Number(condition.did))
      .filter(({ bill: { header } }) => within(header.billdate, condition) && matches(condition.billcode, [header.billcode]))
      .map(({ bill: { billtype, header }, jremain }) => ({
        frombillid: header.billid, frombilltype: billtype, frombillcode: header.billcode, frombilldate: header.billdate,
        billname: billKinds[billtype]!.name, billmoney: header.billmoney, jremain,
        orderbillid: header.orderbillid, orderbilltype: header.orderbilltype, orderbillcode: header.orderbillcode,
      }))
    return pageOf(rows, query)
  },
}
