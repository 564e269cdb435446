import { records, text, type Fields } from '../fields'
import { need, needEnable, needView, type Call, type Methods } from '../method'
import { powerMenus } from '../records/powers'
import type { Role } from '../records/staff'
import { Refusal } from '../refusal'

const STAFF = 90

/** The id of a menu or of one of its entries, made from their positions. */
const menuId = (menu: number, entry = -1) => (menu + 1) * 100 + entry + 1

/** The menus with their entries, each with the operations that `operationsOf` gives it. */
const structure = (operationsOf: (billtype: number, offered: number[]) => number[]) => powerMenus.map(({ title, entries }, menu) => ({
  menuid: menuId(menu), title, children: entries.map(([billtype, title, offered], entry) =>
    ({ menuid: menuId(menu, entry), title, billtype, children: [], powertypes: operationsOf(billtype, offered) })),
}))

function roleOf({ company }: Call, roleid: unknown): Role {
  const role = company.roles.find(row => String(row.roleid) === text(roleid))
  if (!role) throw new Refusal('岗位不存在或已被删除')
  return role
}

/** Grants and revokes operations of one power code, as far as it offers them. */
function change(role: Role, billtype: number, operations: Fields[]) {
  const [, , offered] = powerMenus.flatMap(menu => menu.entries).find(([code]) => code === billtype) ?? []
  if (!offered) throw new Refusal(`未知权限 ${billtype}`)
  const held = new Set(role.powers[billtype])
  for (const { powertypeid, checked } of operations) held[checked === true ? 'add' : 'delete'](Number(powertypeid))
  role.powers[billtype] = offered.filter(operation => held.has(operation))
}

export const powerMethods: Methods = {
  'QX.ERP.BLL.Cfg.RolePower.GetPowerPageStructure'(call) {
    needView(call, STAFF)
    return structure((_, offered) => offered)
  },

  /** What the post holds under one menu. */
  'QX.ERP.BLL.Cfg.RolePower.GetGridSource'(call) {
    needView(call, STAFF)
    const { powers } = roleOf(call, call.data.roleid)
    return structure(billtype => powers[billtype] ?? []).find(({ menuid }) => menuid === Number(call.data.menuid))
  },

  'qx.erp.bll.Cfg.RolePower.SaveRolePower'(call) {
    needEnable(call, STAFF)
    const role = roleOf(call, call.data.roleid)
    if (role.issys) throw new Refusal('系统管理员拥有全部权限')
    const changes = records(call.data.power).map(({ billtype, powers }) => ({ billtype: Number(billtype), powers: records(powers) }))
    // Operators can grant only powers that they hold themselves.
    for (const { billtype, powers } of changes) {
      for (const { powertypeid, checked } of powers) if (checked === true) need(call, Number(powertypeid), billtype)
    }
    for (const { billtype, powers } of changes) change(role, billtype, powers)
    return { success: true }
  },
}
