import { afterEach, expect, it, vi } from 'vitest'
import { PageParamStore } from '@/core/PageParamStore'
import request from '@/services/request'
import { ClerkSelector } from './clerkselector'
import { StoreSelector } from './storeselector'

afterEach(() => { vi.restoreAllMocks() })

it.each([
  [StoreSelector, 'qx.erp.bll.bas.store.search', {}, { sid: 0, fullname: '' }],
  [ClerkSelector, 'qx.erp.bll.bas.clerk.search', { showstopstatus: 2 }, { cid: 0, fullname: '' }],
])('%o asks for its rows, and may hand back none of them', (Selector, method, conditions, none) => {
  const post = vi.spyOn(request, 'post').mockReturnValue(new Promise(() => {}))
  const selector = new Selector()
  const finish = vi.spyOn(selector, 'finish').mockReturnValue()
  selector.onLoad({ __param_id__: String(PageParamStore.setPageParam({ showClear: true })) })
  const conditionparam = { showtree: false, showline: false, searchkey: '', ...conditions }
  expect(post.mock.lastCall?.slice(0, 2)).toEqual([method, { conditionparam, reportparam: { pagerow: 20, pagenumber: 0, parid: 0 } }])
  expect(selector.showClear).toBe(true)
  selector.onClearClick()
  expect(finish).toHaveBeenCalledWith(none)
})
