/*
 * Checks how `WholeList` treats overlapping and failing loads; the test settles each request by
 * hand through `answer`.
 */
import { expect, test, vi } from 'vitest'
import { ApiResult } from '@/services/ApiResult'
import { WholeList } from './WholeList'

test('only the latest answer counts, and the rows stay if loading them again fails', async () => {
  const answer: ((reply: unknown) => void)[] = []
  const list = new WholeList<{ id: number }>(() => new Promise(resolve => answer.push(resolve as never)))
  const reply = (id: number) => ({ data: { datasource: [{ id }] } })
  void list.load()
  void list.load()
  answer[1]!(reply(2))
  // The first request answers last and is dropped, since its number 1 is no longer the latest, 2.
  answer[0]!(reply(1))
  await vi.waitFor(() => expect(list).toMatchObject({ state: 'loaded', rows: [{ id: 2 }] }))
  const again = list.load()
  answer[2]!(Promise.reject(new ApiResult('error')))
  await again
  expect(list).toMatchObject({ state: 'loaded', rows: [{ id: 2 }] })
})
