import { baseRecord, childNode, TOP, type BaseRecord } from './base'

export type Unit = BaseRecord & { uid: number, unitname: string, remark: string, isdefault: number }

export function unit(uid: number, fullname: string, rest: Partial<Unit> = {}): Unit {
  return {
    ...baseRecord(fullname, `U${String(uid).padStart(3, '0')}`, childNode(TOP, uid)),
    uid, unitname: fullname, remark: '', isdefault: 0, ...rest,
  }
}

/** Units that products often have together, the base unit first. */
export type UnitGroup = BaseRecord & { id: number, details: { uid: number, unitrate: number }[] }

export function unitGroup(id: number, fullname: string, details: UnitGroup['details']): UnitGroup {
  return { ...baseRecord(fullname, '', childNode(TOP, id)), id, details }
}

/** The units in use, the company's default unit first. */
export const usableUnits = (units: Unit[]) =>
  units.filter(({ flag }) => !flag).sort((one, other) => other.isdefault - one.isdefault)
