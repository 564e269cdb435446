import { Request } from './request'

/** The settings of the company's online shop. Texts that hold records are JSON. */
export interface ShopSettings {
  MallName?: string
  MallLogistics?: string
  Mall2bSettings?: string
  ShopManage?: unknown
  VisitorVisits?: unknown
  VisitorOrders?: unknown
}

const SETTINGS = 'QX.ERP.BLL.DH.Baseinfo.B2B2CSettings.'

export const shopService = {
  getSettings: () => Request.post<ShopSettings | undefined>(`${SETTINGS}GetSettings`),

  save: (sysconfig: { mall_name: string, mall_logistics: string, mall2bsettings: string }) =>
    Request.store<{ success?: unknown } | undefined>(`${SETTINGS}save`, { data: { sysconfig }, m2bcall: 1, section: 'baseinfo' }),

  /** The shop's address without its scheme, and a picture of its QR code. */
  getShopQRUrl: () => Request.post<{ success?: unknown, qrimg?: string, mallurl?: string } | undefined>(`${SETTINGS}GetShopQRUrl`),
}
