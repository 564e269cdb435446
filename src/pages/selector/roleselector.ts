import { NameSelector } from './NameSelector'

/** Picks the posts of a staff member. The checked ones replace all posts that they had. */
export class RoleSelector extends NameSelector {
  override title = '选择岗位'
  override target = 'qx.erp.bll.bas.role.search'
  override primaryKey = 'roleid'
  override multiple = true
}
