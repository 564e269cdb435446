/*
 * Sets up NameSelector for clerks; its conditions replace the inherited object whole, so the
 * shared fields are repeated here.
 */
import type { Row } from '@/base/BasePage'
import { NameSelector } from './NameSelector'

export class ClerkSelector extends NameSelector {
  override title = '经手人选择'
  override placeholder = '经手人'
  override target = 'qx.erp.bll.bas.clerk.search'
  override primaryKey = 'cid'
  /** `showstopstatus: 2` leaves out deleted staff. */
  override conditionparam: Row = { showtree: false, showline: false, searchkey: '', showstopstatus: 2 }
}
