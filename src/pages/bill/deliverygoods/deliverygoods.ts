import { RecordPageBase } from '@/base/RecordPageBase'
import { Unanswered } from '@/base/Unanswered'
import type { BillDocument } from '@/core/bills/BillDocument'
import { type BillHeader, completeHeader, newHeader } from '@/core/bills/BillHeader'
import type { BillLine } from '@/core/bills/BillLine'
import { BillType } from '@/core/bills/BillType'
import { numberOf } from '@/core/decimals'
import { date, fixMoney } from '@/core/formatter'
import type { PageQuery } from '@/platform/pages'
import { billService, type BillKey } from '@/services/billService'
import { BillMoneyCalculator } from '../BillMoneyCalculator'
import { noDiscountShare } from '../billDiscount'

/** Delivers the open goods of a posted sale, or receives those of a purchase, all of them or a part. */
export class DeliverGoods extends RecordPageBase {
  header: BillHeader = newHeader(0)
  list: BillLine[] = []
  allChecked = false
  showContactor = false
  private unanswered = new Unanswered()

  override get mayBeStored() {
    return this.unanswered.noted
  }

  get receiving(): boolean {
    return Number(this._request_params.billtype) === BillType.Purchase
  }

  get doing(): '收货' | '发货' {
    return this.receiving ? '收货' : '发货'
  }

  private get calculator() {
    return new BillMoneyCalculator(this.header)
  }

  override onLoad(query?: PageQuery) {
    super.onLoad(query)
    this.title = `部分${this.doing}`
    this.leaveQuestion = { content: `确定放弃${this.doing}吗?`, confirmText: '继续退出' }
    void this.loadRecord(() => this.fetch(), this.take, '获取商品数据错误!')
  }

  /** A delivery that was left without any input overnight is one of today. */
  override onNewDay() {
    super.onNewDay()
    if (!this.dataChanged && !this.mayBeStored) this.header.billdate = date(new Date(), 'yyyy-MM-dd')
  }

  private fetch() {
    return billService.createBizBill<BillLine>(this._request_params as BillKey)
  }

  private take({ header, body0 }: BillDocument<BillLine>) {
    this.header = completeHeader({ ...newHeader(header.billtype), billdate: date(new Date(), 'yyyy-MM-dd') }, header)
    this.list = body0?.datasource ?? []
    this.checkAll(true)
  }

  /**
   * Fetches the open quantities again after a failure, as somebody else may have delivered meanwhile. Ticks and typed
   * quantities stay for another try.
   */
  private async renewOpen() {
    const { data } = await this.fetch()
    for (const line of this.list) {
      const now = data.body0?.datasource?.find(({ frombilldetailid }) => frombilldetailid === line.frombilldetailid)
      const { canpostedinqty = 0, canpostedoutqty = 0, realqty = line.realqty } = now ?? {}
      Object.assign(line, { canpostedinqty, canpostedoutqty, realqty })
    }
  }

  private checkAll(checked: boolean) {
    this.allChecked = checked
    for (const line of this.list) line._checked = checked
  }

  openQty(line: BillLine): number {
    return numberOf(this.receiving ? line.canpostedinqty : line.canpostedoutqty)
  }

  /** The limit of the stepper. After a refusal a quantity may exceed the open one, and can still be stepped down. */
  mostQty(line: BillLine): number {
    return Math.max(this.openQty(line), numberOf(line.mqty))
  }

  // Ticking

  onCheckedChange(checked: boolean) {
    this.checkAll(checked)
    this.setDataChanged(true)
  }

  onItemCheckedChange(line: BillLine, checked: boolean) {
    line._checked = checked
    if (!checked) this.allChecked = false
    this.setDataChanged(true)
  }

  getCheckedItems(): BillLine[] {
    return this.list.filter(line => line._checked)
  }

  // Quantities

  onInputQtyChange(line: BillLine, mqty: number) {
    // The line's money is calculated anew, without its share of the order's discount.
    Object.assign(line, { mqty }, noDiscountShare)
    this.calculator.reCalcByMqty(line)
    this.setDataChanged(true)
  }

  onKeyBoardInputValueChanged(value: number | null, old: unknown, line: BillLine) {
    if (Number(value) <= this.openQty(line)) return this.onInputQtyChange(line, Number(value))
    line.mqty = old as number
    this.showMessage(`本次${this.doing}数量不能大于待${this.doing}数量`)
  }

  // Posting

  onOkClick() {
    return this.exclusive('post', async () => {
      const lines = this.getCheckedItems()
      if (!lines.length) return this.showMessage(`请选择${this.doing}商品!`)
      const empty = !lines.some(({ mqty }) => numberOf(mqty))
      if (empty && !await this.showConfirm('', `商品数量均为0，确定${this.doing}吗?`)) return
      if (!await this.unanswered.mayRepeat()) return
      try {
        await this.unanswered.note(billService.post(this.billOf(lines)))
      }
      catch (error) {
        await this.renewOpen().catch(() => {})
        throw error
      }
      this.finishWith(`${this.doing}成功`, { reload: true })
    }, `${this.doing}失败!`)
  }

  private billOf(lines: BillLine[]): BillDocument<BillLine> {
    const header = { ...this.header }
    header.cutofftaxedmoney = lines.reduce((sum, line) => fixMoney(sum + (line.cutofftaxedmoney ?? 0)), 0)
    this.calculator.calcGoodsMoney(lines, header)
    return { billtype: header.billtype, header, body0: { datasource: lines } }
  }

  // Leaving

  /** The arrow in the title bar always asks before it leaves. The phone's back key asks only if something was changed. */
  override async onBackClick() {
    if (this.list.length) this.setDataChanged(true)
    await super.onBackClick()
  }

  /** The back key closes the keyboard first. */
  override onBackPress(): boolean {
    return this.hideControl('keyboard') || super.onBackPress()
  }
}
