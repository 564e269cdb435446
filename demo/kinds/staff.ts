/*
 * Defines clerks and roles for the code that lists and stores records of all kinds. Saving a clerk
 * is the guarded part: `accept` builds the record as it would become, compares it with what the
 * operator may grant, and only then touches the stored row. The views leave out the password hash
 * and cellphone of clerks and the powers of roles. A clerk refers to roles by a text of ids with
 * commas, so deleting a role has to search the staff.
 */
import { text, type Fields } from '../fields'
import type { Call } from '../method'
import { baseRecord, TOP } from '../records/base'
import { exceeds, isAdministrator, rolesOf, type Role, type Staff } from '../records/staff'
import { Refusal } from '../refusal'
import { without, type Kind } from './kind'

export const clerks: Kind<Staff> = {
  title: '职员', key: 'cid', power: 90, chosenfor: [], root: TOP, codePrefix: 'Z',
  rows: company => company.staff,
  blank: () => ({
    ...baseRecord('', '', TOP), cid: 0, tel: '', gender: '0', position: '', idcard: '', username: '', passwordhash: '',
    cellphone: '', roles: '', scope_bill_creator: 0, su: 0,
  }),
  notCopied: ['passwordhash', 'cellphone', 'su', 'username'],
  searchTexts: row => [row.tel],
  view: viewStaff,
  accept(row, data, call) {
    const { company, operator } = call
    const username = text(data.username).trim()
    // Used for the checks only. `row` keeps its old roles and scope here, since `write` assigns
    // them after `accept` has returned.
    const made = { ...row, username, roles: text(data.roles ?? row.roles), scope_bill_creator: Number(data.scope_bill_creator ?? row.scope_bill_creator) }
    // Looking at the record before and after the change stops other operators both from making an
    // administrator and from editing one.
    if ([row, made].some(staff => isAdministrator(company, staff)) && !isAdministrator(company, operator)) throw new Refusal('只有管理员可以设置管理员')
    // Operators can't give powers that they don't have themselves. A staff member may keep those held before, unless the
    // password is changed, too: with it, the operator could sign in as that staff member.
    const before = row.username && !text(data.pwd) ? [row] : []
    if (exceeds(company, made, operator, ...before)) throw new Refusal('不能授予您自己没有的权限', 'nopower_error')
    const taken = username && call.state.findOperator(username)
    // A clerk who keeps their user name finds their own row, which is no clash.
    if (taken && taken.operator !== row) throw new Refusal(`用户名“${username}”已被使用`)
    if (username && !row.username && !text(data.pwd)) throw new Refusal('请输入登录密码')
    row.username = username
    // With the hash gone, a user name given later needs a new password, because the check above
    // asks for one whenever `row.username` was empty.
    if (!username) row.passwordhash = ''
    if (username && text(data.pwd)) call.state.changePassword(row, text(data.pwd), call.session)
  },
  undeletable: row => !!row.su && '超级管理员不允许删除！',
}

function viewStaff(rows: Staff[], { company }: Call): Fields[] {
  return rows.map(row => ({
    ...without(row, 'passwordhash', 'cellphone'),
    cfullname: row.fullname, gendername: row.gender === '1' ? '女' : '男',
    opid: row.username ? row.cid : '', type: row.position || '职员',
    rolename: rolesOf(company, row).map(role => role.fullname).join(','),
  }))
}

export const roles: Kind<Role> = {
  title: '岗位', key: 'roleid', power: 90, chosenfor: [], root: TOP, codePrefix: 'G',
  rows: company => company.roles,
  blank: () => ({ ...baseRecord('', '', TOP), roleid: 0, powers: {} }),
  notCopied: ['powers'],
  view: rows => rows.map(row => without(row, 'powers')),
  undeletable(row, { staff }) {
    if (row.issys) return '系统内置岗位权限不允许删除！'
    // Split into ids first, so that role 1 isn't found in "10,12".
    return staff.some(({ roles }) => roles.split(',').includes(String(row.roleid))) && '该岗位下还有职员，不能删除'
  },
}
