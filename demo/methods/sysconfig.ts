import type { Methods } from '../method'

export const sysconfigMethods: Methods = {
  'qx.erp.bll.sysconfig.getconfig': () => ({ QtyPrecision: 2, PricePrecision: 2, MoneyPrecision: 2 }),
  'qx.erp.bll.menu.menucenter.getcompanyfuncs': () => ({}),
  'qx.erp.bll.bas.operator.getpowers': ({ operator }) => operator.powers,
}
