import { NameSelector } from './NameSelector'

/** Picks the posts of a member of staff: what is checked takes the place of all that they held. */
export class RoleSelector extends NameSelector {
  override title = '选择岗位'
  override target = 'qx.erp.bll.bas.role.search'
  override primaryKey = 'roleid'
  override multiple = true
}
