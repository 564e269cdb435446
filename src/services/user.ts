import type { ApiReply } from './ApiResult'
import { atOnce, type CallOptions, Request } from './request'

export interface LoginData {
  type?: string
  msg?: string
  s?: string
  tok?: string
  productv?: unknown
  /** Replaces the password when the app signs in by itself. */
  pwdsign?: string
  userinfo?: { username?: string }
}

interface LoginStatus {
  online?: boolean
  changedpwd?: boolean
}

interface Credentials {
  username: string
  pwd: string
  usecompany: 0
  accounttype: 0
}

export interface ServiceContact {
  qq?: string
  cellphone?: string
}

/** A changed value is sent together with the old one. */
export interface CompanyInfo {
  realcompanyname?: string
  oldrealcompanyname?: string
  oldcompanyname?: string
  logoimg?: string
  oldlogoimg?: string
  /** The phone with which the company registered, and when. */
  cellphone?: string
  addtime?: string
}

export interface OperatorInfo {
  opname?: string
  phonenumber?: string
}

/** The account of the operator, from registration to sign-out, and the company's data. */
export const user = {
  login: (data: Credentials) => Request.post<LoginData>('qx.product.login', data, atOnce),

  experienceLogin: (data: object = { usecompany: 0, accounttype: 0 }) =>
    Request.post<LoginData>('qx.product.experienceUserLogin', data, atOnce),

  /** Ends the session once the server agrees; a refused logout leaves it as it was. */
  logout(data: object = {}) {
    Request.post('qx.product.logout', data).then(() => Request.clearToken(), () => {})
  },

  register: (data: object) => Request.store<{ success?: unknown, msg?: string }>('qx.product.MRegister', data),

  getSMS: (data: object) => Request.post<{ smscode_s?: string, msg?: string }>('qx.product.getsms', data),

  getCurrentUserInfo: () => Request.post<{ userinfo?: object }>('qx.product.getcurrentuserinfo', {}, atOnce),

  doCheckLoginStatus: (data: object, options?: CallOptions): Promise<ApiReply<LoginStatus>> =>
    Request.post('qx.erp.bll.api.messageserver.getloginstatus', data, { ...atOnce, ...options }),

  /** The values of company settings as texts, and who the company is. */
  getConfigDataSource: (data: { data: string[] }) =>
    Request.post<{ detail?: Record<string, string> | null, _companyinfo?: CompanyInfo }>('qx.erp.bll.sysconfig.getconfigdatasource', data),

  getCompanyInfo: () =>
    user.getConfigDataSource({ data: ['crm_browse_subordinateData', 'oa_browse_subordinateData', 'companyimg'] }),

  saveConfigDataSource: (data: { _companyinfo: CompanyInfo, detail?: Record<string, boolean | string> }) =>
    Request.store('qx.erp.bll.sysconfig.saveconfigdatasource', data),

  getOpConfig: (data: object = {}) => Request.post<{ detail?: OperatorInfo }>('qx.erp.bll.sysconfig.getopconfig', data),

  changeOpName: (data: { opname: string }) => Request.store('qx.erp.bll.sysconfig.changeopname', data),

  getSmsVerifyCode: (data: { phonenumber: string }) => Request.post<{ md5n?: string }>('qx.erp.bll.sysconfig.getsmsverifycode', data),

  // The server spells this method so.
  bindPhoneNumber: (data: { chckcode: string, phonenumber: string, md5n: string }) =>
    Request.store('qx.erp.bll.sysconfig.bindphonenumer', data),

  getCustomerExclusiveService: () => Request.post<ServiceContact | undefined>('qx.erp.bll.sysconfig.getcustomerexclusiveservice'),

  resetPwd: (data: { oldpwd: string, pwd: string }) => Request.store('qx.erp.bll.sysconfig.resetpwd', data),

  /** A picture code as base64 text, and the token that goes back with what was read in it. */
  getImgCode: () => Request.post<{ img?: string, vcode_s?: string }>('qx.product.getvimg'),

  resetSysPwd: (data: { cellphone: string, password: string, smscode: string, smscode_s: string }) =>
    Request.post<{ success?: unknown, msg?: string }>('qx.product.mresetpwd', data),
}
