import { needEnable, type Methods } from '../method'
import { usableUnits } from '../records/units'
import { Refusal } from '../refusal'

export const unitMethods: Methods = {
  /** The units in use. The first is the default one, with which a new product starts. */
  'qx.erp.bll.bas.baseinfomanager.getbasunit': ({ company }) =>
    usableUnits(company.units).map(unit => ({ ...unit, unitrate: 1, usetype: 1, barcode: '' })),

  'qx.erp.bll.bas.unit.setdefaultunit'(call) {
    needEnable(call, 0)
    const { company: { units }, data } = call
    const chosen = units.find(({ uid, flag }) => uid === Number(data.uid) && !flag)
    if (!chosen) throw new Refusal('单位不存在或已被删除')
    for (const unit of units) unit.isdefault = unit === chosen ? 1 : 0
    return { success: true }
  },
}
