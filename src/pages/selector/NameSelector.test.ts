/*
 * Opens two name lists through the same steps and checks the first request and the empty choice.
 * `showClear` must reach the page without turning up among the conditions sent to the service.
 */
import { expect, it, vi } from 'vitest'
import { openedPage } from '@/core/openedPage'
import { fakeService } from '@/services/fakeService'
import { ClerkSelector } from './clerkselector'
import { StoreSelector } from './storeselector'

// The empty choice carries 0 under the selector's own primary key: `sid` for stores, `cid` for
// clerks.
it.each([
  [StoreSelector, 'qx.erp.bll.bas.store.search', {}, { sid: 0, fullname: '' }],
  [ClerkSelector, 'qx.erp.bll.bas.clerk.search', { showstopstatus: 2 }, { cid: 0, fullname: '' }],
])('%o asks for its rows and can hand back an empty choice', (Selector, method, conditions, none) => {
  const calls = fakeService()
  const selector = openedPage(Selector, { showClear: true })
  const finish = vi.spyOn(selector, 'finish').mockReturnValue()
  const conditionparam = { showtree: false, showline: false, searchkey: '', ...conditions }
  expect(calls.map(({ method, data }) => [method, data])).toEqual([[method, { conditionparam, reportparam: { pagerow: 20, pagenumber: 0, parid: 0 } }]])
  expect(selector.showClear).toBe(true)
  selector.onClearClick()
  expect(finish).toHaveBeenCalledWith(none)
})
