/*
 * Requests units or unit groups from the service, as `bastype` selects. The caller's conditions
 * are spread first, so the fixed ones after them win over equal keys.
 */
import type { ListReply } from '@/base/ListStore'
import { baseinfoService } from '@/services/baseinfoService'

const whole = { orders: '', parid: 0, pagetype: '', displaytype: '', pagerow: 9999, pagenumber: 0 }

/** All units of the company, or all its unit groups. */
export const fetchAll = <T extends object>(bastype: 'unit' | 'goodsunittemplate', conditions: object = {}) =>
  baseinfoService.BaseinfoManager<ListReply<T>>({ method: 'getlist', data: {
    reportparam: whole,
    conditionparam: { ...conditions, showtree: false, showstop: false, pnode: '00000', root: '00000', bastype, keywords: '', showline: false },
  } })
