import { expect, it, vi } from 'vitest'
import { ApiResult } from '@/services/ApiResult'
import request from '@/services/request'
import { BankAccountSelector } from './bankaccountselector'

it('adds no second account after an answer that never came', async () => {
  let codes = 0
  const added: unknown[] = []
  vi.spyOn(request, 'post').mockImplementation(async (method: string, data?: object) => {
    if (method.endsWith('.add')) {
      added.push({ ...(data as { data: object }).data })
      if (added.length === 1) throw new ApiResult('error', '网络错误')
    }
    return { type: 'normal', reqid: '', msg: '', data: { code: `1020${++codes}` } } as never
  })
  const page = new BankAccountSelector()
  page.showQuickAdd()
  Object.assign(page.quick, { fullname: '农商行', bankaccount: '6222' })
  await page.onAddConfirm()
  expect(page.adding).toBe(true)
  await page.onAddConfirm()
  expect(page.adding).toBe(false)
  const account = { code: '10201', fullname: '农商行', bankaccount: '6222', parentid: 0, parentfullname: '' }
  expect(added).toEqual([account, account])
})
