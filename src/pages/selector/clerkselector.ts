import type { Row } from '@/base/BasePage'
import { NameSelector } from './NameSelector'

export class ClerkSelector extends NameSelector {
  override title = '经手人选择'
  override placeholder = '经手人'
  override target = 'qx.erp.bll.bas.clerk.search'
  override primaryKey = 'cid'
  /** 2: nobody who was deleted. */
  override conditionparam: Row = { showtree: false, showline: false, searchkey: '', showstopstatus: 2 }
}
