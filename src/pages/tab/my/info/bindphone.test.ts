/*
 * Runs BindPhone in its two modes, resetting a password and binding a phone, against a fake
 * service. Each test fills the shared answers, opens the page with typed fields, and checks which
 * requests went out, which notice shows or what finish receives. An answer can be swapped between
 * two calls, so one test covers both a refusal and the success after it.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { openedPage } from '@/core/openedPage'
import { feedback, hideLoading } from '@/platform/feedback'
import { ApiResult } from '@/services/ApiResult'
import { type Call, fakeService, settled } from '@/services/fakeService'
import { BindPhone } from './bindphone'

const typed = { phonenumber: '13912345678', smscode: '1234', password: 'new' }

/**
 * Puts the fields on the page after opening it and stubs finish, so a success is recorded without
 * leaving the page.
 */
function opened(params: object, fields: object = typed) {
  const page = openedPage(BindPhone, params)
  const finish = vi.spyOn(page, 'finish').mockReturnValue()
  return { page: Object.assign(page, fields), finish }
}

let answers: Record<string, unknown>
let calls: Call[]
const sent = (name: string) => calls.filter(call => call.name === name).map(({ data }) => data)

beforeEach(() => {
  // The fake service reads this very object, so tests change it in place; assigning a new one to
  // answers would not reach it.
  answers = {}
  calls = fakeService(answers)
})
afterEach(hideLoading)

test('resets a password with both codes and their tokens', async () => {
  Object.assign(answers, {
    getvimg: { img: 'png', vcode_s: 'picture token' },
    getsms: { smscode_s: 'text token' },
    mresetpwd: { success: 0, msg: '验证码错误' },
  })
  const { page, finish } = opened({ resetPwdAndOp: true })
  await settled()
  expect(page.img).toBe('png')

  await page.getcode()
  expect(feedback.notice.text).toBe('图形验证码不能为空')
  // The missing picture code is caught before the countdown starts, so the operator can ask again
  // at once.
  expect(page.isGain).toBe(false)
  page.vcode = 'AB12'
  await page.getcode()
  expect(sent('getsms')).toEqual([{ vcode: 'AB12', vcode_s: 'picture token', cellphone: '13912345678', type: 'resetpwd' }])

  await page.bindphone()
  expect(feedback.notice.text).toBe('验证码错误')
  expect(finish).not.toHaveBeenCalled()
  answers.mresetpwd = { success: 1 }
  await page.bindphone()
  expect(sent('mresetpwd').at(-1)).toEqual({ cellphone: '13912345678', password: 'new', smscode: '1234', smscode_s: 'text token' })
  expect(finish).toHaveBeenCalledExactlyOnceWith({ username: '13912345678', pwd: 'new' })
})

test('binds a phone to the operator', async () => {
  Object.assign(answers, { getsmsverifycode: { md5n: 'token' }, bindphonenumer: new ApiResult('error') })
  const { page, finish } = opened({ unbind: true })
  expect(page.title).toBe('绑定手机')
  await page.getcode()
  await page.bindphone()
  expect(feedback.notice.text).toBe('绑定手机号失败')
  // bind reads only msg, so an answer without data still counts as success.
  answers.bindphonenumer = null
  await page.bindphone()
  expect(sent('bindphonenumer').at(-1)).toEqual({ chckcode: '1234', phonenumber: '13912345678', md5n: 'token' })
  expect(finish).toHaveBeenCalledExactlyOnceWith({ phone: '13912345678' })
})

// The first number fails because its second digit is 2, where the pattern wants 3 to 9.
test.each([
  [{ ...typed, phonenumber: '12912345678' }, '手机号码有误，请重填！'],
  [{ ...typed, smscode: '' }, '请输入信息！'],
  [{ ...typed, password: '' }, '请输入信息！'],
])('doesn\'t reset the password with %j, and says %s', async (fields, message) => {
  await opened({ resetPwdAndOp: true }, fields).page.bindphone()
  expect(feedback.notice.text).toBe(message)
  expect(sent('mresetpwd')).toEqual([])
})
