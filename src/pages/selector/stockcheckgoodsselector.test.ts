import { expect, test, vi } from 'vitest'
import { PageParamStore } from '@/core/PageParamStore'
import request from '@/services/request'
import { StockCheckGoodsSelector } from './stockcheckgoodsselector'

test('counts outlive searches and cleared filters, one of 0 included, and go back with the bill\'s own store', async () => {
  const post = vi.spyOn(request, 'post').mockImplementation(method => Promise.resolve({
    type: 'normal', reqid: '', msg: '',
    data: (method.endsWith('getgoodstree') ? undefined : { datasource: [30, 9, 4].map(gid => ({ gid, skuid: gid, uid: 1, realqty: 5 })), rowcount: 3 }) as never,
  }))
  const page = new StockCheckGoodsSelector()
  page.onLoad({ __param_id__: String(PageParamStore.setPageParam({ billtype: 709, sid: 2, sfullname: 'B' })) })
  const loaded = () => vi.waitFor(() => expect(page.liststore.state).toBe('loaded'))
  const count = (row: number, qty: number) => {
    page.onEditBeginClick(page.datasource[row]!)
    page.popupTemp!.inputqty = qty
    page.onEditEndClick()
  }
  await loaded()
  count(0, 7)
  count(1, 0)
  count(2, 3)
  page.onShowNegtiveChanged(false)
  page.onFilterClear()
  await loaded()
  expect(page.onlyInStock).toBe(true)
  expect(post.mock.lastCall![1]).toMatchObject({ conditionparam: { billtype: 709, sid: 2, sfullname: 'B', baseunit: true, noshownegtive: true } })
  expect(page.datasource.map(row => [page.isCounted(row), row.inputqty])).toEqual([[true, 7], [true, 0], [true, 3]])

  page.onCancelClick(page.datasource[2]!)
  const finish = vi.spyOn(page, 'finish').mockReturnValue()
  page.onOkClick()
  expect(finish.mock.calls).toMatchObject([[[{ gid: 9, sid: 2, mqty: 0 }, { gid: 30, mqty: 7 }]]])
})
