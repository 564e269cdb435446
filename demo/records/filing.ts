import { billKinds, isGoodsBill, isPosted, type Bill, type GoodsLine } from './bills'
import type { Company } from './company'

/** Numbered by day and kind: "XS20261225-003". */
function nextBillCode(bills: Bill[], billtype: number, billdate: string) {
  const start = `${billKinds[billtype]!.prefix}${billdate.replaceAll('-', '')}-`
  let last = 0
  for (const { header: { billcode } } of bills) {
    if (billcode.startsWith(start)) last = Math.max(last, Number(billcode.slice(start.length)))
  }
  return start + String(last + 1).padStart(3, '0')
}

const LINES = 10_000

/** Gives each line an id of its own, by which later bills name it. */
function numberLines(billid: number, lines: GoodsLine[]) {
  const isOwn = (id: number) => Math.floor(id / LINES) === billid
  let last = Math.max(billid * LINES, ...lines.map(line => line.billdetailid).filter(isOwn))
  const taken = new Set<number>()
  for (const line of lines) {
    if (!isOwn(line.billdetailid) || taken.has(line.billdetailid)) line.billdetailid = ++last
    taken.add(line.billdetailid)
  }
}

/** The bills with this one in its place; one booked for the first time comes last. */
export const withBill = ({ bills }: Pick<Company, 'bills'>, bill: Bill, known?: Bill) => known && isPosted(known)
  ? bills.map(row => row === known ? bill : row)
  : [...bills.filter(row => row !== known), bill]

/** Gives the bill its id and number and puts it among the others, in the place of the one that it changes. */
export function fileBill(company: Company, bill: Bill, known?: Bill) {
  const { header, billtype } = bill
  header.billid ||= ++company.lastbillid
  header.billcode ||= nextBillCode(company.bills, billtype, header.billdate)
  if (isGoodsBill(bill)) numberLines(header.billid, bill.body0.datasource)
  company.bills = withBill(company, bill, known)
  return bill
}
