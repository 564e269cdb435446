import type { Row } from '@/base/BasePage'
import type { BillType } from '@/core/bills/BillType'
import { billKind, type BillKind } from '@/core/bills/billKinds'
import type { PageQuery } from '@/platform/pages'
import { ReportBase } from './ReportBase'

/** The bills of one type, newest days first. `BillHistory.vue` draws it. */
export abstract class BillHistoryBase extends ReportBase {
  override pagetype = '报表'
  override sortFields = ['billdate']
  override groupEnable = true
  abstract override readonly billType: BillType
  abstract readonly placeholder: string

  get kind(): BillKind {
    return billKind(this.billType)
  }

  get hasAddBillPower(): boolean {
    return this.hasEnablePower(this.billType)
  }

  override onLoad(query?: PageQuery) {
    this.conditionparam = this.getDefaultConditionParam()
    super.onLoad(query)
  }

  override getDefaultConditionParam(): Row {
    return { begindate: this.defaultBeginDate, enddate: this.defaultEndDate, pageid: this.pageId, pagetype: 'erp' }
  }

  /** A bill opened from here was stored or deleted. */
  override onPageResult(data: unknown, viewname: string) {
    super.onPageResult(data, viewname)
    if ((data as Row | undefined)?.reload) this.doQuery()
  }
}
