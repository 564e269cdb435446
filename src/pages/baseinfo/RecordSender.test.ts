import { expect, test, vi } from 'vitest'
import { ApiResult, NoAnswer } from '@/services/ApiResult'
import { baseinfoService } from '@/services/baseinfoService'
import { RecordSender } from './RecordSender'

test.each([
  ['no answer', new NoAnswer(), 1],
  ['a refusal', new ApiResult('error', '名称已存在'), 0],
])('after %s to a change the rows beside the form are asked for anew only where they may be old', async (_, failure, times) => {
  vi.spyOn(baseinfoService, 'modify').mockRejectedValue(failure)
  const reload = vi.fn()
  await expect(new RecordSender(reload).send({ bastype: 'unit' }, false)).rejects.toThrow()
  expect(reload).toHaveBeenCalledTimes(times)
})
