import { text, type Call, type Fields } from '../method'
import { baseRecord, TOP } from '../records/base'
import { isAdministrator, rolesOf, type Role, type Staff } from '../records/staff'
import { Refusal } from '../refusal'
import { without, type Kind } from './kind'

export const clerks: Kind<Staff> = {
  title: '职员', key: 'cid', power: 90, chosenfor: [], root: TOP, codePrefix: 'Z',
  rows: (company) => company.staff,
  blank: () => ({
    ...baseRecord('', '', TOP), cid: 0, tel: '', gender: '0', position: '', idcard: '', username: '', passwordhash: '',
    cellphone: '', roles: '', scope_bill_creator: 0, su: 0,
  }),
  own: ['passwordhash', 'cellphone', 'su', 'username'],
  words: (row) => [row.tel],
  view: viewStaff,
  accept(row, data, call) {
    const administers = row.su || text(data.roles).split(',').some((id) =>
      call.company.roles.some((role) => role.issys && String(role.roleid) === id))
    if (administers && !isAdministrator(call.company, call.operator)) throw new Refusal('只有管理员可以设置管理员')
    const username = text(data.username).trim()
    const known = username && call.state.findOperator(username)
    if (known && known.operator !== row) throw new Refusal(`用户名“${username}”已被使用`)
    if (username && !row.passwordhash && !text(data.pwd)) throw new Refusal('请输入登录密码')
    row.username = username
    if (!username) row.passwordhash = ''
    if (username && text(data.pwd)) call.state.changePassword(row, text(data.pwd), call.session)
  },
  kept: (row) => !!row.su && '超级管理员不允许删除！',
}

function viewStaff(rows: Staff[], { company }: Call): Fields[] {
  return rows.map((row) => ({
    ...without(row, 'passwordhash', 'cellphone'),
    cfullname: row.fullname, gendername: row.gender === '1' ? '女' : '男',
    opid: row.username ? row.cid : '', type: row.position || '职员',
    rolename: rolesOf(company, row).map((role) => role.fullname).join(','),
  }))
}

export const roles: Kind<Role> = {
  title: '岗位', key: 'roleid', power: 90, chosenfor: [], root: TOP, codePrefix: 'G',
  rows: (company) => company.roles,
  blank: () => ({ ...baseRecord('', '', TOP), roleid: 0, powers: {} }),
  own: ['powers'],
  view: (rows) => rows.map((row) => without(row, 'powers')),
  kept(row, { staff }) {
    if (row.issys) return '系统内置岗位权限不允许删除！'
    return staff.some(({ roles }) => roles.split(',').includes(String(row.roleid))) && '该岗位下还有职员，不能删除'
  },
}
