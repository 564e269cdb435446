import type { ListReply } from '@/base/ListStore'
import type { ApiReply } from '@/services/ApiResult'
import { type BaseInfoRequest, baseinfoService } from '@/services/baseinfoService'
import { goodsService } from '@/services/goodsService'
import type { AttributeValue } from '../GoodsRecord'

/** A value in a list from which the operator chooses. */
export interface MarkedValue extends AttributeValue {
  checked?: boolean
}

/** Values of one attribute that can be chosen together. */
export interface AttributeGroup {
  id: number
  fullname: string
  detailnames?: string
  details: AttributeValue[]
  checked?: boolean
}

export const marked = <T extends { checked?: boolean }>(rows: T[]) => rows.filter(({ checked }) => checked)

/**
 * Finds a value among those of a product: by its id, as it may have been renamed, else by its name, as a value that
 * was typed in the product's editor has no id.
 */
export const sameValue = <T extends AttributeValue>(values: T[], { dealid, fullname }: AttributeValue): T | undefined =>
  values.find(value => dealid && String(value.dealid) === String(dealid)) ?? values.find(value => value.fullname === fullname)

/** 0: the first attribute, 1: the second. */
export type AttributeNumber = 0 | 1

/** The first `pagerow` values of an attribute. This call numbers the attributes from 1, unlike all others. */
export async function fetchValues(attribute: AttributeNumber, pagerow: number, more: object = {}): Promise<ApiReply<ListReply<MarkedValue>>> {
  const reply = await goodsService.getGoodsDealValuesDatasource<{ dealid: number, dealname: string }>({
    reportparam: { orders: '', parid: 0, ...more, pagerow, pagenumber: 0 },
    conditionparam: {
      gid: 0, sid: 0, did: null, usedeal: true, hasdeal: true, useunit: true, uid: 0, deal1id: 0, deal2id: 0, deal3id: '0',
      billtype: '0', dealtype: attribute + 1, key: '', allowselectall: true,
    },
  })
  const datasource = reply.data?.datasource?.map(({ dealname: fullname, ...row }) => ({ ...row, fullname }))
  return { ...reply, data: { ...reply.data, datasource } }
}

export const fetchGroups = (dealtype: AttributeNumber, conditions: object, paging: object = {}) =>
  baseinfoService.BaseinfoManager<ListReply<AttributeGroup>>({ method: 'getlist', data: {
    reportparam: { orders: '', parid: 0, ...paging, pagerow: 9999, pagenumber: 0 },
    conditionparam: { showstop: false, bastype: 'goodsdealtemplate', dealtype, fullname: '', deals: '', ...conditions },
  } })

/** Deletes a value or a group, and tells whether that has changed anything. */
export async function disable(request: BaseInfoRequest): Promise<boolean> {
  const { data } = await baseinfoService.setenable(request) as ApiReply<{ isFlagChanged?: boolean } | undefined>
  return Boolean(data?.isFlagChanged)
}

/** The request that saves a group. The service knows the values of a group by their names. */
export const groupRequest = (info: { id: number, fullname: string, dealtype: AttributeNumber }, values: AttributeValue[]) =>
  ({ data: { info, details: values.map(({ fullname }) => ({ fullname })) }, bastype: 'goodsdealtemplate' })
