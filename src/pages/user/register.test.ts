/*
 * Checks the registration page: asking for a code by SMS, the count-down that follows, and sending
 * the form. `filled` gives a page that is ready to register, and each test changes only the fields
 * it is about. Timers are fake throughout, so a minute passes at once.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { feedback, hideLoading } from '@/platform/feedback'
import { fakeService } from '@/services/fakeService'
import { Register } from './register'

/** The page with everything filled in. */
function filled(fields: Partial<Register> = {}) {
  // `fields` comes last, so that a test's own values replace the valid ones.
  return Object.assign(new Register(), {
    phonenumber: '13912345678', identCode: '1234', password: 'secret', surepassword: 'secret', isAgreepro: true, ...fields,
  })
}

beforeEach(() => {
  vi.useFakeTimers()
})
afterEach(() => {
  vi.useRealTimers()
  // The loading indicator is shared by all pages, so one left open would reach into the next test.
  hideLoading()
})

test('a phone gets one code a minute', async () => {
  const calls = fakeService({ getsms: { smscode_s: 'ticket' } })
  const page = filled()
  await page.GainIdentifyCode()
  expect(page).toMatchObject({ idenCodemsg: '60s', smscode_s: 'ticket' })
  // After 59 of the 60 seconds the label reads "1s", and asking again sends nothing. The last
  // second brings the first label back and must leave no timer running.
  await vi.advanceTimersByTimeAsync(59_000)
  expect(page.idenCodemsg).toBe('1s')
  await page.GainIdentifyCode()
  expect(calls).toHaveLength(1)
  await vi.advanceTimersByTimeAsync(1000)
  expect(page.idenCodemsg).toBe('获取验证码')
  expect(vi.getTimerCount()).toBe(0)
})

// A reply with `msg` and without `smscode_s` is a refusal.
test('a refused code ends the count-down, so that another one can be asked for at once', async () => {
  fakeService({ getsms: { msg: '该手机号已注册' } })
  const page = filled()
  await page.GainIdentifyCode()
  expect(feedback.notice.text).toBe('该手机号已注册')
  await vi.advanceTimersByTimeAsync(1000)
  expect(page.isGain).toBe(false)
})

// Length alone doesn't decide: "12912345678" has 11 digits like "13912345678", but is refused.
// Landlines pass with or without an area code, and 400 numbers also with an extension.
test.each([
  ['', false], ['12345', false], ['12912345678', false], ['139123456789', false], ['139 1234567', false],
  ['13912345678', true], ['87654321', true], ['021-7654321', true], ['400-123-4567', true], ['400-123-4567-89', true],
])('a code can be sent to the phone number "%s": %s', async (phonenumber, accepted) => {
  const calls = fakeService({ getsms: { smscode_s: 'ticket' } })
  await filled({ phonenumber }).GainIdentifyCode()
  expect(calls).toHaveLength(accepted ? 1 : 0)
})

test.each([
  [{ isAgreepro: false }, '请完善信息！'],
  [{ surepassword: '' }, '请完善信息！'],
  [{ surepassword: 'other' }, '两次密码不一致！'],
])('%j is refused before anything is sent', async (fields, message) => {
  const calls = fakeService()
  await filled(fields).toRegister()
  expect(feedback.notice.text).toBe(message)
  expect(calls).toEqual([])
})

test('two taps register once, and the page hands back the new account', async () => {
  const calls = fakeService({ MRegister: { success: true } })
  const page = filled()
  const finish = vi.spyOn(page, 'finish').mockReturnValue()
  // Both taps start before the first is answered, so the second meets a registration that is still
  // running.
  await Promise.all([page.toRegister(), page.toRegister()])
  // The list must have exactly one entry. `smscode_s` is empty because this test never asked for a
  // code.
  expect(calls.map(({ data }) => data)).toMatchObject([{ cellphone: '13912345678', smscode: '1234', smscode_s: '', openid: 0, sourceflag: 32 }])
  expect(finish).toHaveBeenCalledExactlyOnceWith({ phonenumber: '13912345678', password: 'secret' })
})
