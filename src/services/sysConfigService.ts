import { atOnce, Request } from './request'

/** The analysis tab's board layout is kept under one fixed key. */
interface OpConfigKey {
  type: string
  billtype: string
}

/** The company's settings, functions and powers, and the operator's board layout. */
export const sysConfigService = {
  getErpCfg: (data: object = {}) => Request.post('qx.erp.bll.sysconfig.getconfig', data, atOnce),

  getAllFuncs: (data: object = {}) => Request.post('qx.erp.bll.menu.menucenter.getcompanyfuncs', data, atOnce),

  getPowers: (data: object = {}) => Request.post('qx.erp.bll.bas.operator.getpowers', data, atOnce),

  getOpConfig: (data: OpConfigKey) => Request.post<{ cfg?: string } | undefined>('qx.erp.bll.sysconfig.getopappmenucfg', data),

  saveOpConfig: (data: OpConfigKey & { cfg: string }) =>
    Request.store<{ msg?: string } | undefined>('qx.erp.bll.sysconfig.saveopappmenucfg', data),
}
