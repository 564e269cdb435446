import { HIDDEN } from '../kinds/kind'
import type { Call, Fields } from '../method'
import { cents, sumMoney, sumQty, yuan } from '../money'
import { Settlements } from '../records/arrears'
import { billKinds, isGoodsBill, type Bill } from '../records/bills'
import { FollowUps } from '../records/followups'
import { seesCost } from '../records/staff'

const settledTexts: Record<number, string[]> = { 1: ['未收款', '部分收款', '收款完成'], 2: ['未付款', '部分付款', '付款完成'] }
const postedTexts: Record<number, string[]> = { 1: ['待发货', '部分发货', '已发货'], 2: ['待收货', '部分收货', '已收货'] }

/** Bills as lists show them. Where returns stand among sales or purchases they count against them. */
export function billRows({ company, operator }: Call, bills: Bill[], signed: boolean): Fields[] {
  const settlements = new Settlements(company)
  const followUps = new FollowUps(company)
  const cost = seesCost(company, operator)
  return bills.map((bill) => {
    const { header, billtype } = bill
    const kind = billKinds[billtype]!
    const sign = signed && kind.arrears || 1
    const { jremain, ifsettled } = settlements.of(bill)
    const goods = isGoodsBill(bill) ? bill : undefined
    const ifposted = goods ? followUps.ofOrder(goods).ifposted : 0
    const lines = goods?.body0.datasource ?? []
    const qty = sumQty(lines.map((line) => line.mqty)) * sign
    const profit = yuan(cents(header.discountmoney) - cents(sumMoney(lines.map((line) => line.costmoney)))) * sign
    return {
      billid: header.billid, billtype, billname: kind.name, billcode: header.billcode, billdate: header.billdate, status: header.status,
      dfullname: header.dfullname, cfullname: header.cfullname, remark: header.remark, print_count: header.print_count,
      soutfullname: header.soutfullname, sinfullname: header.sinfullname, profileid: header.profileid,
      qty, inqty: qty, outqty: qty, taxedmoney: header.taxedmoney * sign, billmoney: header.billmoney * sign,
      discountmoney: header.discountmoney * sign, salediscountmoney: header.discountmoney * sign, profit: cost ? profit : HIDDEN,
      jremain: jremain * sign, billarap: jremain * sign,
      ifsettled, ifsettledtext: settledTexts[kind.dealers ?? 0]?.[ifsettled] ?? '',
      ifposted, ifpostedtext: postedTexts[kind.dealers ?? 0]?.[ifposted] ?? '',
    }
  })
}
