import type { Row } from '@/base/BasePage'
import type { DateRange } from '@/base/PageControls'
import type { ListReply } from '@/base/ListStore'
import { type SelectorRow, SelectorPageBase } from '@/base/SelectorPageBase'
import { BillType } from '@/core/bills/BillType'
import { DateRangePresets } from '@/core/DateRangePresets'
import { fixMoney } from '@/core/formatter'

/** A bill that is not fully paid. Other fields that the server sent are handed back unchanged. */
export interface OpenBill extends SelectorRow {
  frombillid: number
  frombilltype: number
  frombillcode: string
  /** The order from which the bill was made, if any. */
  orderbillid?: number
  orderbilltype?: number
  orderbillcode?: string
  /** The name of the bill's type. */
  billname: string
  billmoney: number
  /** The amount still to be paid; negative for returns. */
  jremain: number
  /** The amount settled now, and the discount given now. */
  totalmoney: number
  cutofftotal: number
}

const returns: number[] = [BillType.SaleReturn, BillType.PurchaseReturn]
const orders = ['frombilldate asc', 'frombilldate desc']
const messages = { totalmoney: '该单据结算金额不能超出未结金额', cutofftotal: '该单据优惠金额不能超出未结金额' }

/** Whether an amount is more than is still to be paid, or has the opposite sign. */
function isOverflow(open: number, money: number): boolean {
  return open < 0 ? money > 0 || money < open : money < 0 || money > open
}

/** Picks the open bills that a receipt or payment settles, with the amounts. Picked bills survive every new query. */
export class UnarapSettleSelector extends SelectorPageBase<OpenBill> {
  override target = 'qx.erp.bll.bill.billbllmanager.loaddatalist'
  override primaryKey = 'frombillid'
  override multiple = true
  override reportparam: Row = { parid: 0, pagerow: 20, pagenumber: 0, orders: orders[0] }
  /** Copies of the picked bills with their typed amounts, by `frombillid`. */
  settledMap = new Map<number, OpenBill>()
  /** 0: the oldest bills first, 1: the newest. */
  sortFlags = 0

  get totalmoney(): number {
    return [...this.settledMap.values()].reduce((sum, { totalmoney }) => fixMoney(sum + totalmoney), 0)
  }

  override getParam() {
    super.getParam()
    const { did, billtype } = this._request_params
    this.title = Number(billtype) === BillType.SupplierPayment ? '待付款列表' : '待收款列表'
    const { begindate, enddate } = DateRangePresets.getDateRange('monthToDate')
    this.conditionparam = {
      did: did || 0, type: -1, billcode: '', title: '', pageid: '', billtype,
      begindate, enddate,
    }
  }

  override dataHandler(reply: ListReply<OpenBill>) {
    super.dataHandler(reply)
    for (const row of reply.datasource ?? []) {
      if (returns.includes(row.frombilltype)) row.jremain = -Math.abs(row.jremain)
      const { totalmoney = row.jremain, cutofftotal = 0 } = this.settledMap.get(row.frombillid) ?? {}
      Object.assign(row, { totalmoney, cutofftotal, _checked: this.settledMap.has(row.frombillid) })
    }
    return reply
  }

  /** A ticked bill is paid in full, until another amount is typed. */
  override onItemClick(row: OpenBill) {
    super.onItemClick(row)
    row.totalmoney = row.jremain
    if (row._checked) this.settledMap.set(row.frombillid, { ...row })
    else this.settledMap.delete(row.frombillid)
  }

  onItemCutoffTotalClick(row: OpenBill) {
    this.typeMoney(row, 'cutofftotal', '优惠金额')
  }

  onItemTotalMoneyClick(row: OpenBill) {
    this.typeMoney(row, 'totalmoney', '结算金额')
  }

  private typeMoney(row: OpenBill, field: keyof typeof messages, label: string) {
    this.openKeyboard({ label, about: row.frombillcode, type: 'money', notNull: true, min: -999_999_999 }, row, field, (value, old) => {
      const picked = this.settledMap.get(row.frombillid)
      // The page can be tapped while the keyboard is open: the bill may no longer be picked or listed.
      if (!picked || !this.datasource.includes(row)) {
        row[field] = old as number
        return
      }
      const over = isOverflow(row.jremain, value ?? 0)
      if (over) this.showMessage(messages[field])
      picked[field] = row[field] = over ? 0 : fixMoney(value)
    })
  }

  onSortFlagsChange() {
    this.sortFlags = 1 - this.sortFlags
    this.reportparam.orders = orders[this.sortFlags]
    this.doQuery()
  }

  onChoosingDates() {
    const { begindate: start, enddate: end } = this.conditionparam
    this.openPickerDateRange({ start, end }, this.onDateChangeChange)
  }

  onDateChangeChange({ start, end }: DateRange) {
    Object.assign(this.conditionparam, { begindate: start, enddate: end })
    this.doQuery()
  }

  onClear() {
    this.settledMap.clear()
    for (const row of this.datasource) Object.assign(row, { totalmoney: 0, cutofftotal: 0, _checked: false })
  }

  /** Hands back all picked bills, also those that the list doesn't show at the moment. */
  override onComplete() {
    this.finish([...this.settledMap.values()].sort((one, other) => one.frombillid - other.frombillid))
  }
}
