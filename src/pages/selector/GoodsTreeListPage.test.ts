import { expect, test, vi } from 'vitest'
import { getSkuKey } from '@/core/bills/skuKey'
import request from '@/services/request'
import { GoodsTreeListPage } from './GoodsTreeListPage'

test.each([
  [{ gid: 1001, sid: 2, uid: 7 }, '1001_2_7_0_0_0'],
  [{ gid: 1001, sid: 2, uid: 7, deal1id: 5, deal2id: 0 }, '1001_2_7_5_0_0'],
  [{ gid: 1001, sid: '', uid: 7, deal1id: '5', deal2id: null }, '1001__7_5_0_0'],
])('the key of %o is %s', (record, key) => {
  expect(getSkuKey(record)).toBe(key)
})

test('a category opens in place, closes with all below it, and is asked for each time', async () => {
  const node = (id: number, children: object[] = []) => ({ id, tnode: String(id), fullname: '', level: 1, children })
  vi.spyOn(request, 'post').mockImplementation(method => Promise.resolve({
    type: 'normal', reqid: '', msg: '', data: (method.endsWith('getgoodstree') ? node(1, [node(2, [node(3, [node(4)])]), node(5)]) : {}) as never,
  }))
  const page = new GoodsTreeListPage()
  const query = vi.spyOn(page, 'doQuery')
  page.onLoad()
  const shown = () => page.cateGoryList.map(({ id }) => id)
  const tap = (id: number) => page.onTreeItemClick(page.cateGoryList.find(row => row.id === id)!)
  await vi.waitFor(() => expect(shown()).toEqual([1, 2, 5]))

  const steps: [number, number[]][] = [
    [1, [1, 2, 5]], [2, [1, 2, 3, 5]], [3, [1, 2, 3, 4, 5]], [5, [1, 2, 3, 4, 5]], [2, [1, 2, 5]], [2, [1, 2, 3, 5]],
  ]
  for (const [id, rows] of steps) {
    tap(id)
    expect(shown()).toEqual(rows)
    expect(page.conditionparam).toMatchObject({ parid: id, pnode: String(id) })
  }
  expect(query).toHaveBeenCalledTimes(steps.length)
})
