/*
 * Checks that scrolling on keeps the conditions of the last query: page 1 is asked for without the
 * typed words, and `doQuery` then starts at page 0 with them.
 */
import { expect, test, vi } from 'vitest'
import { fakeService } from '@/services/fakeService'
import { StockManage } from './stockmanage'

test('words typed in the search bar do not count for further pages until they are confirmed', async () => {
  // One row out of 30 leaves more to load.
  const calls = fakeService(() => ({ datasource: [{ sid: 1 }], rowcount: 30 }))
  const page = new StockManage()
  page.onLoad()
  await vi.waitFor(() => expect(page.loadingstatus).toBe('more'))
  page.conditionparam.keywords = '分仓'
  page.onReachBottom()
  expect(calls.at(-1)!.data).toMatchObject({ conditionparam: { keywords: '' }, reportparam: { pagenumber: 1 } })
  page.doQuery()
  expect(calls.at(-1)!.data).toMatchObject({ conditionparam: { keywords: '分仓' }, reportparam: { pagenumber: 0 } })
})
