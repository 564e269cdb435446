import request from './request'

/** A record of base information, or its key, with the kind it is of ("goods", "customer", "store" …). */
export interface BaseInfoRequest {
  bastype: string
  data?: object
  type?: string
  remoteObject?: string
  parent?: unknown
  /** A class instead of a record in one. */
  isparent?: boolean
  nofilter?: boolean
  detail?: unknown
}

const MANAGER = 'qx.erp.bll.bas.baseinfomanager.'

function manager<T = unknown>(verb: string, data: object) {
  return request.post<T>(MANAGER + verb, data)
}

function storing<T = unknown>(verb: string, data: object) {
  return request.store<T>(MANAGER + verb, data)
}

/** The one record of a reply; what it holds is the caller's matter. */
type Row = Record<string, unknown>

export const baseinfoService = {
  getList: <T = unknown>(method: string, data: object) => request.post<T>(method, data),
  BaseinfoManager: <T = unknown>({ method, data }: { method: string, data: object }) => manager<T>(method, data),
  getInfoDetails: <T = Row>(data: BaseInfoRequest) => manager<T>('getone', data),
  getNewCode: (data: BaseInfoRequest) => manager<{ code?: string }>('getnewcode', data),
  autoComplete: <T = Row>(bastype: string) => manager<{ items?: T[] }>('getforautocomplete', { bastype, nocache: true }),
  quicklyAdd: <T = Row>(data: { bastype: string, fullname: string, pnode?: unknown }) => storing<T>('quicklyadd', data),
  modify: <T = unknown>(data: BaseInfoRequest) => storing<T>('modify', data),
  baseinfoAdd: <T = Row>(data: BaseInfoRequest) => storing<T>('add', data),
  getpycode: <T = unknown>(data: { text: string }) => request.post<T>('qx.erp.bll.bas.goods.getpycode', data),
  baseRemove: (data: BaseInfoRequest) => storing('remove', data),
  createaccountcode: (data: object) => request.post<{ code?: string }>('qx.erp.bll.bas.account.createaccountcode', data),
  /** `flag` 1 in the data deletes, 0 restores. */
  setenable: (data: BaseInfoRequest) => storing('setenable', data),
  getbaseinfotree: <T = unknown>(data: { bastype: string, root?: unknown }) => manager<T>('getbaseinfotree', data),
  getDealerInfo: <T = Row>(data: { did: number | string }) => request.post<T>('qx.erp.bll.bas.dealer.getdealerinfoforapp', data),
  checknamerepeat: (data: { fullname: string, bastype: string, sid?: number | string }) =>
    manager<{ isrepeat?: unknown }>('checknamerepeat', data),
  /** A free code made from one that is taken. */
  autoCodeNum: <T = unknown>(code: string, repeatcount: number) =>
    request.post<T>('qx.erp.bll.bas.BaseInfoManager.AutoCodeNum', { code, repeatcount }),
}
