import { NameSelector } from './NameSelector'

/** Picks the roles of a staff member. The checked ones replace all roles that they had. */
export class RoleSelector extends NameSelector {
  override title = '选择岗位'
  override target = 'qx.erp.bll.bas.role.search'
  override primaryKey = 'roleid'
  override multiple = true
}
