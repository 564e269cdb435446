import type { Row } from '@/base/BasePage'
import type { BillType } from '@/core/bills/BillType'
import { billKind, type BillKind } from '@/core/bills/billKinds'
import type { PageQuery } from '@/platform/pages'
import { ReportBase } from './ReportBase'

/** A tab that opens the history `view`. The tab of the history on display has none. */
export interface HistoryTab { text: string, view?: string }

/** The bills of one type, newest days first. `BillHistory.vue` draws it. */
export abstract class BillHistoryBase extends ReportBase {
  override pagetype = '报表'
  override sortFields = ['billdate']
  override groupEnable = true
  abstract override readonly billType: BillType
  abstract readonly placeholder: string
  /** New bills can be started from this history, by operators with the power for it. */
  readonly startsBills: boolean = true

  get kind(): BillKind {
    return billKind(this.billType)
  }

  get hasAddBillPower(): boolean {
    return this.startsBills && this.hasEnablePower(this.billType)
  }

  override get firstStep() {
    return this.hasAddBillPower ? { text: `新开${this.kind.title}`, take: () => this.addNewBill(this.billType) } : undefined
  }

  get tabs(): HistoryTab[] {
    return []
  }

  openTab(index: number) {
    const view = this.tabs[index]?.view
    if (view) this.replaceView(view)
  }

  override onLoad(query?: PageQuery) {
    this.conditionparam = this.getDefaultConditionParam()
    super.onLoad(query)
  }

  override getDefaultConditionParam(): Row {
    return { begindate: this.defaultBeginDate, enddate: this.defaultEndDate, pageid: this.pageId, pagetype: 'erp' }
  }
}
