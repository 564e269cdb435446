/*
 * Lists suppliers under fixed default conditions and leads from a row to the supplier editor or to
 * a payment, and from the add button to an empty editor.
 */
import type { Row } from '@/base/BasePage'
import { BaseInfoList } from '../BaseInfoList'

interface Supplier {
  did: number
  fullname: string
  /** 1: deleted. */
  flag: number
  c_mobile?: string
  aptotal?: number | string
}

/** The company's suppliers with what they are owed. */
export class SupplierManage extends BaseInfoList<Supplier> {
  readonly noun = '供应商'
  override title = '供应商资料'

  add() {
    this.openView('suppliereditor')
  }

  onItemClick({ did }: Supplier) {
    // Just the id goes along, because the editor loads the supplier itself, contacts included.
    this.openView('suppliereditor', { data: { did } })
  }

  /** Opens a payment to the supplier. */
  pay({ did, fullname }: Supplier) {
    this.openView('payforsupplier', { isGotoPay: true, did, dfullname: fullname })
  }

  override getDefaultConditionParam(): Row {
    return {
      showtree: false, showstop: false, pnode: '00000', root: '00002', bastype: 'supplier', keywords: '', showline: true,
      showstopstatus: '2', showhzstatus: '-1', suppliertype: '-1', isgetcustomersumdata: true,
    }
  }
}
