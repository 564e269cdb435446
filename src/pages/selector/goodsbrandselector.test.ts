/*
 * Checks how the brand page stores, renames and deletes brands. The first test runs against a fake
 * service and reads the recorded calls; the second makes `Request.store` fail without an answer,
 * to see when the page asks before it sends again.
 */
import { expect, test, vi } from 'vitest'
import { feedback } from '@/platform/feedback'
import { NoAnswer } from '@/services/ApiResult'
import { fakeService, settled } from '@/services/fakeService'
import { Request } from '@/services/request'
import { GoodsBrandSelector } from './goodsbrandselector'

test('stores a brand once, with its initials, and clears a search that would hide it', async () => {
  const calls = fakeService(({ name }) => name === 'getpycode' ? { pinyin: 'AB' } : { datasource: [], rowcount: 0 })
  const saved = () => calls.filter(({ method }) => method.includes('baseinfomanager')).map(({ name, data }) => [name, data.data])
  const page = new GoodsBrandSelector()
  page.conditionparam.searchkey = '力'
  page.onLoad()

  page.addbrand()
  await page.onsavebrand()
  // The name is still empty, so saving stops before any request.
  expect(saved()).toEqual([])
  page.values.fullname = '安步'
  // The second call starts while the first is still running, and only one "add" may reach the
  // service.
  await Promise.all([page.onsavebrand(), page.onsavebrand()])
  expect(saved()).toMatchObject([['add', { brandid: '', fullname: '安步', easycode: 'AB', parentnode: '00000' }]])
  expect(page.branddia).toBe(false)
  // "安步" does not contain "力", so the old search would hide the new brand. The last call is the
  // reload with the search cleared.
  expect(calls.at(-1)!.data).toMatchObject({ conditionparam: { searchkey: '' } })

  page.delectbrand({ brandid: 3, fullname: '丈量' })
  await page.onsavebrand()
  expect(saved()[1]).toMatchObject(['remove', { brandid: 3, fullname: '丈量', easycode: 'AB' }])
})

test('asks before it adds a brand again that may have been stored without an answer', async () => {
  const store = vi.spyOn(Request, 'store').mockRejectedValue(new NoAnswer())
  fakeService(() => ({ datasource: [], rowcount: 0 }))
  const page = new GoodsBrandSelector()
  page.addbrand()
  page.values.fullname = '安步'
  await page.onsavebrand()
  const again = page.onsavebrand()
  await vi.waitFor(() => expect(feedback.dialogs[0]?.content).toContain('资料可能已经保存'))
  feedback.dialogs[0]!.answer('cancel')
  await again
  expect(store).toHaveBeenCalledOnce()
  expect(page.branddia).toBe(true)

  page.brandbianji({ brandid: 3, fullname: '丈量' })
  // A question would keep the save waiting for an answer. The race lets the test reach its checks
  // even then.
  await Promise.race([page.onsavebrand(), settled()])
  expect(feedback.dialogs).toHaveLength(0)
  expect(store).toHaveBeenCalledTimes(2)
})
