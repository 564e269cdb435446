import { Settlements } from '../books/arrears'
import { FollowUps } from '../books/followups'
import { hasCode } from '../conditions'
import type { Fields } from '../fields'
import { billKinds, isGoodsBill, StockCheck, Transfer, type Bill, type GoodsLine } from '../records/bills'
import type { Company } from '../records/company'

const settledTexts: Record<number, string[]> = { 1: ['未收款', '部分收款', '收款完成'], 2: ['未付款', '部分付款', '付款完成'] }
const postedTexts: Record<number, string[]> = { 1: ['待发货', '部分发货', '已发货'], 2: ['待收货', '部分收货', '已收货'] }

/** The fields that every row about a bill has. */
export const aboutBill = ({ billtype, header: { billid, billcode, billdate, dfullname, cfullname } }: Bill) =>
  ({ billid, billtype, billcode, billname: billKinds[billtype]!.name, billdate, dfullname, cfullname })

/** Bills as lists of bills show them, with how far each is paid and delivered. */
export function billRows(company: Company, bills: Bill[]) {
  const settlements = new Settlements(company)
  const followUps = new FollowUps(company)
  return bills.map((bill) => {
    const { status, remark, print_count, soutfullname, sinfullname, profileid } = bill.header
    const { dealers = 0 } = billKinds[bill.billtype]!
    const { jremain, ifsettled } = settlements.of(bill)
    const ifposted = isGoodsBill(bill) ? followUps.ofOrder(bill).ifposted : 0
    return {
      ...aboutBill(bill), status, remark, print_count, soutfullname, sinfullname, profileid,
      jremain, ifsettled, ifsettledtext: settledTexts[dealers]?.[ifsettled] ?? '', ifposted, ifpostedtext: postedTexts[dealers]?.[ifposted] ?? '',
    }
  })
}

type BillRow = ReturnType<typeof billRows>[number]

/** Whether a bill is paid and delivered as far as the conditions ask for. */
export const hasProgress = ({ ifsettled, postedstatus }: Fields) => (row: BillRow) =>
  hasCode(ifsettled, row.ifsettled) && hasCode(postedstatus, row.ifposted)

/** The texts by which a search finds a bill. Transfers and stock checks are found by their products as well. */
export const billWords = ({ header, body0, billtype }: Bill) => [
  header.dfullname, header.contactor, header.phone, header.billcode, header.remark, header.afullname1, header.afullname2,
  ...body0.datasource.flatMap(line => 'afullname' in line
    ? line.afullname
    : billtype === Transfer || billtype === StockCheck ? [(line as GoodsLine).gfullname, (line as GoodsLine).gcode] : []),
]
