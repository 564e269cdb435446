/*
 * Checks the key that tells product records apart, then walks through the category tree of the
 * goods page.
 */
import { expect, test, vi } from 'vitest'
import { getSkuKey } from '@/core/bills/skuKey'
import { fakeService, settled } from '@/services/fakeService'
import { GoodsTreeListPage } from './GoodsTreeListPage'

// A missing or null variant id counts as 0 and '5' equals 5, but an empty store id stays empty:
// '1001__7'.
test.each([
  [{ gid: 1001, sid: 2, uid: 7 }, '1001_2_7_0_0_0'],
  [{ gid: 1001, sid: 2, uid: 7, deal1id: 5, deal2id: 0 }, '1001_2_7_5_0_0'],
  [{ gid: 1001, sid: '', uid: 7, deal1id: '5', deal2id: null }, '1001__7_5_0_0'],
])('the key of %o is %s', (record, key) => {
  expect(getSkuKey(record)).toBe(key)
})

test('a tap on a category lists its products and opens or closes it; closing also closes all below', async () => {
  const node = (id: number, children: object[] = []) => ({ id, tnode: String(id), fullname: '', level: 1, children })
  fakeService({ getgoodstree: node(1, [node(2, [node(3, [node(4)])]), node(5)]) })
  const page = new GoodsTreeListPage()
  const query = vi.spyOn(page, 'doQuery')
  page.onLoad()
  const shown = () => page.cateGoryList.map(({ id }) => id)
  const tap = (id: number) => page.onTreeItemClick(page.cateGoryList.find(row => row.id === id)!)
  await settled()
  expect(shown()).toEqual([1, 2, 5])

  // The root 1 and the childless 5 only query. Closing 2 also closes 3, so the last tap on 2 shows
  // 3 again but not 4.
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
