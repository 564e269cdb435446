import { figures } from './billService'
import { Request } from './request'
import { serverArea } from './serverArea'

/** A record of base information, or its key, with the kind it is of ("goods", "customer", "store" …). */
export interface BaseInfoRequest {
  bastype: string
  data?: object
  type?: string
  remoteObject?: string
  parent?: unknown
  /** The record is a category, which holds other records. */
  isparent?: boolean
  nofilter?: boolean
  detail?: unknown
}

const manager = serverArea('qx.erp.bll.bas.baseinfomanager.')

/** The record of a reply, where the caller names no type for it. */
type Row = Record<string, unknown>

/** An editor waits no longer than this for a code that the service proposes: without one it is saved all the same. */
const proposal = { limit: 20_000 }

export const baseinfoService = {
  getList: <T = unknown>(method: string, data: object) => Request.post<T>(method, data),
  BaseinfoManager: <T = unknown>({ method, data }: { method: string, data: object }) => manager.post<T>(method, data),
  getInfoDetails: <T = Row>(data: BaseInfoRequest) => manager.post<T>('getone', data),
  getNewCode: (data: BaseInfoRequest) => manager.post<{ code?: string }>('getnewcode', data, proposal),
  autoComplete: <T = Row>(bastype: string) => manager.post<{ items?: T[] }>('getforautocomplete', { bastype, nocache: true }),
  quicklyAdd: <T = Row>(data: { bastype: string, fullname: string, pnode?: unknown }) => manager.store<T>('quicklyadd', data),
  modify: <T = unknown>(data: BaseInfoRequest) => manager.store<T>('modify', data),
  baseinfoAdd: <T = Row>(data: BaseInfoRequest) => manager.store<T>('add', data),
  getpycode: <T = unknown>(data: { text: string }) => Request.post<T>('qx.erp.bll.bas.goods.getpycode', data, proposal),
  baseRemove: (data: BaseInfoRequest) => manager.store('remove', data),
  createaccountcode: (data: object) => Request.post<{ code?: string }>('qx.erp.bll.bas.account.createaccountcode', data, proposal),
  /** `flag` 1 in the data deletes, 0 restores. */
  setenable: (data: BaseInfoRequest) => manager.store('setenable', data),
  getbaseinfotree: <T = unknown>(data: { bastype: string, root?: unknown }) => manager.post<T>('getbaseinfotree', data),
  getDealerInfo: <T = Row>(data: { did: number | string }) => Request.post<T>('qx.erp.bll.bas.dealer.getdealerinfoforapp', data, figures),
  /** Whether another record has the name. The edited record is named by its id in the field of its kind, such as `sid`. */
  checknamerepeat: (data: { fullname: string, bastype: string, [id: string]: number | string }) =>
    manager.post<{ isrepeat?: unknown }>('checknamerepeat', data),
  /** A free code made from one that is taken. */
  autoCodeNum: <T = unknown>(code: string, repeatcount: number) =>
    Request.post<T>('qx.erp.bll.bas.BaseInfoManager.AutoCodeNum', { code, repeatcount }),
}
