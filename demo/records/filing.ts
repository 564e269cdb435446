import { billKinds, isGoodsBill, isPosted, type Bill, type GoodsLine } from './bills'
import type { Company } from './company'

/** The next number for a bill of this type and day, such as "XS20261225-003". */
function nextBillCode(bills: Bill[], billtype: number, billdate: string) {
  const start = `${billKinds[billtype]!.prefix}${billdate.replaceAll('-', '')}-`
  let last = 0
  for (const { header: { billcode } } of bills) {
    if (billcode.startsWith(start)) last = Math.max(last, Number(billcode.slice(start.length)))
  }
  return start + String(last + 1).padStart(3, '0')
}

/** The ids of a bill's lines begin with the bill's id, and have room for this many lines. */
const LINES_PER_BILL = 10_000

/** Gives each line a unique id, by which deliveries and returns refer to it. */
function numberLines(billid: number, lines: GoodsLine[]) {
  const isOwn = (id: number) => Math.floor(id / LINES_PER_BILL) === billid
  let last = Math.max(billid * LINES_PER_BILL, ...lines.map(line => line.billdetailid).filter(isOwn))
  const taken = new Set<number>()
  for (const line of lines) {
    if (!isOwn(line.billdetailid) || taken.has(line.billdetailid)) line.billdetailid = ++last
    taken.add(line.billdetailid)
  }
}

/** All bills including this one. It takes the place of its earlier version (`known`) if that was posted, else it comes last. */
export const withBill = ({ bills }: Pick<Company, 'bills'>, bill: Bill, known?: Bill) => known && isPosted(known)
  ? bills.map(row => row === known ? bill : row)
  : [...bills.filter(row => row !== known), bill]

/** Stores a bill in place of its earlier version (`known`), if there is one. A new bill gets its id and number. */
export function fileBill(company: Company, bill: Bill, known?: Bill) {
  const { header, billtype } = bill
  header.billid ||= ++company.lastbillid
  header.billcode ||= nextBillCode(company.bills, billtype, header.billdate)
  if (isGoodsBill(bill)) numberLines(header.billid, bill.body0.datasource)
  company.bills = withBill(company, bill, known)
  return bill
}
