/*
 * Makes the first add fail and confirms twice, to show that the dialog stays open and the code is
 * kept.
 */
import { expect, it } from 'vitest'
import { ApiResult } from '@/services/ApiResult'
import { fakeService } from '@/services/fakeService'
import { BankAccountSelector } from './bankaccountselector'

it('sends an account again with the same code after a failure', async () => {
  let codes = 0
  const added: unknown[] = []
  fakeService(({ name, data }) => {
    // Every request gets a new code, so asking twice would put 10202 into the second add.
    if (name !== 'add') return { code: `1020${++codes}` }
    // `push` returns the new length, so only the first add fails.
    return added.push(data.data) === 1 ? new ApiResult('error', '网络错误') : {}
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
