/*
 * Checks what `RecordSender` does after a save that got no answer, with a fake service in place of
 * the real one. Lost names are remembered beyond a single sender: the tests make a new sender for
 * the repeated save, and it still asks. A refusal is a definite answer, so it neither loads the
 * rows again nor leaves a question behind.
 */
import { expect, test, vi } from 'vitest'
import { cancelDialog, feedback } from '@/platform/feedback'
import { ApiResult, NoAnswer } from '@/services/ApiResult'
import { fakeService, settled } from '@/services/fakeService'
import { groupRequest } from './goodsmanage/attributes/records'
import { RecordSender } from './RecordSender'

test.each([
  ['a change without an answer loads the rows beside the form again', new NoAnswer(), 1],
  ['a refused change leaves the rows beside the form as they are', new ApiResult('error', '名称已存在'), 0],
])('%s', async (_, failure, times) => {
  fakeService({ modify: failure })
  const reload = vi.fn()
  await expect(new RecordSender(reload).send({ bastype: 'unit' }, false)).rejects.toThrow()
  expect(reload).toHaveBeenCalledTimes(times)
})

test('who declines to add a lost name again is not asked about another name in its place', async () => {
  const calls = fakeService(({ data }) => data.data.fullname === '箱' ? new NoAnswer() : {})
  const add = (sender: RecordSender, fullname: string) => sender.send({ bastype: 'unit', data: { fullname } }, true)
  await expect(add(new RecordSender(), '箱')).rejects.toThrow()

  const other = new RecordSender()
  const repeated = expect(add(other, '箱')).rejects.toMatchObject({ type: 'abort' })
  expect(cancelDialog()).toBe(true)
  await repeated
  // The sender that was just declined goes on to another name. Two calls in all are the lost 箱 and
  // this 袋; the declined repeat was never sent.
  void add(other, '袋')
  await settled()
  expect(feedback.dialogs).toEqual([])
  expect(calls).toHaveLength(2)
})

test('a new group without an answer is asked about when it is added again, and no other group is', async () => {
  const calls = fakeService({ add: new NoAnswer() })
  const add = (fullname: string) => new RecordSender().send(groupRequest({ id: 0, fullname, dealtype: 0 }, []), true).catch(() => {})
  await add('春装')
  // Were 秋装 asked about, its `add` would wait for the operator; `settled()` then ends the race, so
  // that the checks below can fail instead of hanging.
  await Promise.race([add('秋装'), settled()])
  expect(feedback.dialogs).toHaveLength(0)
  expect(calls).toHaveLength(2)
  void add('春装')
  await settled()
  expect(feedback.dialogs[0]?.content).toContain('可能已经保存')
  expect(calls).toHaveLength(2)
})
