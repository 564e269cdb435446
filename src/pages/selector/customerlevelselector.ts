/*
 * Sets up NameSelector for customer levels; clearing hands back `dealertypeid` 0, which the
 * customer dialog treats as no level.
 */
import type { Row } from '@/base/BasePage'
import { NameSelector } from './NameSelector'

export class CustomerLevelSelector extends NameSelector {
  override title = '客户级别'
  override placeholder = '客户级别搜索'
  override target = 'qx.erp.bll.bas.dealertype.search'
  override primaryKey = 'dealertypeid'
  override pullDownRefresh = true
  override conditionparam: Row = { showtree: true, showline: false, searchkey: '' }
}
