import { expect, test, vi } from 'vitest'
import request from '@/services/request'
import { StockManage } from './stockmanage'

test('a search that was typed but not confirmed does not mix into the next page', async () => {
  const post = vi.spyOn(request, 'post').mockResolvedValue({ type: 'normal', reqid: '', msg: '', data: { datasource: [{ sid: 1 }], rowcount: 30 } })
  const page = new StockManage()
  page.onLoad()
  await vi.waitFor(() => expect(page.loadingstatus).toBe('more'))
  page.conditionparam.keywords = '分仓'
  page.onReachBottom()
  expect(post.mock.lastCall![1]).toMatchObject({ conditionparam: { keywords: '' }, reportparam: { pagenumber: 1 } })
  page.doQuery()
  expect(post.mock.lastCall![1]).toMatchObject({ conditionparam: { keywords: '分仓' }, reportparam: { pagenumber: 0 } })
})
