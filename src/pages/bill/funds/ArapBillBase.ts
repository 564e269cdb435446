import type { Row } from '@/base/BasePage'
import type { DealerInfo } from '@/core/bills/DealerInfo'
import { numberOf } from '@/core/decimals'
import { fixMoney } from '@/core/formatter'
import type { OpenBill } from '../../selector/unarapsettleselector'
import { DealerBalance } from '../parts/DealerBalance'
import type { PaidField } from '../parts/Payments'
import { FundsBillBase, nothingPaid } from './FundsBillBase'

/** A line of a receipt or a payment: what it settles of one open bill. */
export type SettlementLine = Pick<
  OpenBill,
  'frombillid' | 'frombilltype' | 'frombillcode' | 'jremain' | 'billmoney' | 'totalmoney' | 'cutofftotal'
  | 'orderbillid' | 'orderbilltype' | 'orderbillcode'
>

/** The amounts that can be typed on a line, with their names for messages. */
const amounts = { totalmoney: '结算金额', cutofftotal: '优惠金额' } as const

const isOpposite = (one: number, other: number) => one * other < 0

/** A receipt from a customer or a payment to a supplier, which settles open bills. The amounts of returns are negative. */
export abstract class ArapBillBase extends FundsBillBase<SettlementLine> {
  /** The header field that holds what the dealer owed, or was owed, before this bill. */
  abstract readonly arrears: 'artotal' | 'aptotal'
  /** The text of the button that opens the list of open bills. */
  abstract readonly chooseText: string

  readonly balance = new DealerBalance(this, () => ({ [this.arrears]: 'total' }))

  override getDefaultHeader() {
    return { ...super.getDefaultHeader(), did: 0, dfullname: '', artotal: 0, aptotal: 0, cutoffmoney: 0 }
  }

  /** The opening page may pass the dealer, and the bill that is to be paid. */
  override doLoadData(params: Row) {
    if (!params.isGotoPay) return super.doLoadData(params)
    const { did, dfullname, list } = params
    Object.assign(this.header, { did: did ?? 0, dfullname: dfullname ?? '' })
    this.list = ((list ?? []) as SettlementLine[]).map(line => ({ ...line, totalmoney: line.jremain || 0 }))
    this.onListChanged()
    this.onAfterCreateNew()
  }

  override onAfterCreateNew() {
    this.balance.load()
    super.onAfterCreateNew()
  }

  /** For another dealer the bill starts anew. If the same dealer is chosen again, the bill keeps its address. */
  onDidChanged(dealer: DealerInfo) {
    if ((dealer.did ?? 0) === this.header.did) {
      this.header.dfullname = dealer.fullname ?? ''
      return
    }
    this.dealerDetails.take(dealer)
    Object.assign(this.header, nothingPaid)
    this.list = []
    this.onListChanged()
    this.balance.load()
  }

  // Settled bills

  /** Adds open bills. One that is on the list already takes the new amounts. */
  override onListInsert(rows: OpenBill[]) {
    if (!rows.length) return
    for (const { frombillid, frombilltype, frombillcode, orderbillid, orderbilltype, orderbillcode, jremain, billmoney, ...row } of rows) {
      const settled = { totalmoney: numberOf(row.totalmoney), cutofftotal: numberOf(row.cutofftotal) }
      const known = this.list.find(line => line.frombillid === frombillid)
      if (known) Object.assign(known, settled)
      else this.list.push({ frombillid, frombilltype, frombillcode, orderbillid, orderbilltype, orderbillcode, jremain, billmoney: numberOf(billmoney), ...settled })
    }
    this.onListChanged()
  }

  override onListChanged() {
    this.header.cutoffmoney = this.sum('cutofftotal')
    super.onListChanged()
  }

  private sum(field: keyof typeof amounts): number {
    return this.list.reduce((sum, line) => fixMoney(sum + (line[field] || 0)), 0)
  }

  onChoosingBills() {
    this.openSelector('unarapsettle', { billtype: this.billtype, did: this.header.did, list: this.list }, this.onListInsert)
  }

  typeLineMoney(line: SettlementLine, field: keyof typeof amounts) {
    const label = amounts[field]
    this.openKeyboard({ label, about: line.frombillcode, type: 'money', precision: 2, notNull: true, min: -999_999_999 }, line, field, (value, old) => {
      if (value === old) return
      const wrong = isOpposite(line.jremain, value ?? 0)
      if (wrong) this.showMessage(`该单据${label}不能超出未结金额`)
      line[field] = wrong ? 0 : fixMoney(value)
      this.onListChanged()
    })
  }

  // Money

  override get due(): number {
    return this.sum('totalmoney')
  }

  /** Money that settles no open bill is paid on account, and is never too much. */
  override get overpaid(): number {
    return this.settles ? super.overpaid : 0
  }

  override onMoney1Changed(value: unknown, old: unknown) {
    super.onMoney1Changed(value, old)
    this.setTotal(this.payments.paid)
  }

  /**
   * Sets the amount so that both accounts together pay what is settled. If the other account pays more than that
   * already, the amount is 0.
   */
  protected override payRest(field: PaidField) {
    const old = this.header[field]
    const money = this.payments.wholeOf(field)
    this.header[field] = isOpposite(this.due, money) ? 0 : money
    this.onMoney1Changed(money, old)
  }

  onCutoffMoneyChange(value: number | null, old: unknown) {
    if (value === old) return
    this.header.cutoffmoney = fixMoney(value)
    this.setDataChanged(true)
  }

  // Posting

  private get settles(): boolean {
    return this.list.some(line => line.totalmoney || line.cutofftotal)
  }

  override async postValidate() {
    const question = `本次${this.kind.payment}金额不等于结算金额,请确认是否继续提单?`
    const differs = this.settles && this.due !== this.header.totalmoney
    if (differs && !await this.showConfirm('', question)) return false
    return super.postValidate()
  }

  protected override missing() {
    return this.header.did ? super.missing() : '请录入往来单位'
  }

  protected override missingToPost() {
    const { totalmoney, cutoffmoney } = this.header
    const nothing = !totalmoney && !cutoffmoney && !this.settles
    return this.missing() ?? this.missingAccount() ?? (nothing ? `请输入${this.kind.payment}金额或优惠金额!` : undefined)
  }
}
