import type { BillHeader } from '@/core/bills/BillHeader'
import type { BillKind } from '@/core/bills/billKinds'
import { BillStatus } from '@/core/bills/BillStatus'
import { BillPower } from '@/core/bills/BillType'
import { config } from '@/core/config'
import { PowerType } from '@/core/records'

interface Bill {
  readonly billtype: number
  readonly kind: BillKind
  readonly header: BillHeader
  readonly isDraft: boolean
  readonly isPosted: boolean
  readonly isBillEditState: boolean
  readonly hasEnablePower: boolean
  readonly headerEditable: boolean
  readonly shopOrderAuditVisible: boolean
}

/** Which buttons the page of a bill has, by the state of the bill and the powers of the operator. */
export class BillOffers {
  constructor(private readonly bill: Bill) {}

  /** The operator may write bills of this type. An order from the online shop has to be audited first. */
  private get mayEnable() { return this.bill.hasEnablePower && !this.bill.shopOrderAuditVisible }
  private get hasPrintPower() { return config.hasPower(this.bill.billtype, PowerType.Print) }
  private get hasModifyPower() { return config.hasPower(BillPower.Modify, PowerType.Enable) }
  private get hasDeletePower() { return config.hasPower(BillPower.Delete, PowerType.Enable) }

  private get hasId() { return this.bill.header.billid > 0 }

  get saveVisible() { return this.bill.isDraft && this.bill.kind.saveActions.includes('draft') && this.mayEnable }
  get postVisible() { return this.bill.headerEditable && this.mayEnable }
  get modifyVisible() { return this.bill.isPosted && this.hasModifyPower && this.mayEnable }
  get copyVisible() { return this.hasId && !this.bill.isBillEditState && !this.bill.kind.fromOrder && this.mayEnable }
  get deleteVisible() { return this.hasId && this.bill.header.status !== BillStatus.Cancel && this.hasDeletePower && this.mayEnable }
  /** Only sales, purchases and their returns and deliveries can be shared. */
  get shareVisible() { return Boolean(this.bill.kind.taxGroup) && this.hasId && !this.bill.isDraft && this.mayEnable }
  get printVisible() { return this.bill.isPosted && this.hasPrintPower && !this.bill.shopOrderAuditVisible }
  get billRelationVisible() { return !this.bill.isDraft && !this.bill.isBillEditState && !this.bill.shopOrderAuditVisible }
  get addNewVisible() { return this.hasId && !this.bill.kind.fromOrder && this.bill.hasEnablePower }
}
