import { expect, test, vi } from 'vitest'
import { ApiResult, NoAnswer } from '@/services/ApiResult'
import { fakeService } from '@/services/fakeService'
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
