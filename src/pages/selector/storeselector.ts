/*
 * Sets up the inherited name selector to search stores, identified by `sid`.
 */
import { NameSelector } from './NameSelector'

export class StoreSelector extends NameSelector {
  override title = '仓库选择'
  override placeholder = '请输入仓库名称、编号'
  override target = 'qx.erp.bll.bas.store.search'
  override primaryKey = 'sid'
}
