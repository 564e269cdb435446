import { afterEach, expect, test, vi } from 'vitest'
import { feedback, hideLoading } from '@/platform/feedback'
import { PageParamStore } from '@/core/PageParamStore'
import { ApiResult } from '@/services/ApiResult'
import { user } from '@/services/user'
import { BindPhone } from './bindphone'

const reply = <T>(data: T, msg = '') => ({ type: 'normal' as const, reqid: '', msg, data })
const typed = { phonenumber: '13912345678', smscode: '1234', password: 'new' }

function opened(params: object, fields: object = typed) {
  const page = new BindPhone()
  page.onLoad({ __param_id__: String(PageParamStore.setPageParam(params)) })
  const finish = vi.spyOn(page, 'finish').mockReturnValue()
  return { page: Object.assign(page, fields), finish }
}

afterEach(hideLoading)

test('resets a password with the codes and the tokens that belong to them', async () => {
  vi.spyOn(user, 'getImgCode').mockResolvedValue(reply({ img: 'png', vcode_s: 'picture token' }))
  const getSMS = vi.spyOn(user, 'getSMS').mockResolvedValue(reply({ smscode_s: 'text token' }))
  const reset = vi.spyOn(user, 'resetSysPwd').mockResolvedValueOnce(reply({ success: 0, msg: '验证码错误' })).mockResolvedValue(reply({ success: 1 }))
  const { page, finish } = opened({ resetPwdAndOp: true })
  await vi.waitFor(() => expect(page.img).toBe('png'))

  await page.getcode()
  expect(feedback.notice.text).toBe('图形验证码不能为空')
  expect(page.isGain).toBe(false)
  page.vcode = 'AB12'
  await page.getcode()
  expect(getSMS).toHaveBeenCalledExactlyOnceWith({ vcode: 'AB12', vcode_s: 'picture token', cellphone: '13912345678', type: 'resetpwd' })

  await page.bindphone()
  expect(feedback.notice.text).toBe('验证码错误')
  expect(finish).not.toHaveBeenCalled()
  await page.bindphone()
  expect(reset).toHaveBeenLastCalledWith({ cellphone: '13912345678', password: 'new', smscode: '1234', smscode_s: 'text token' })
  expect(finish).toHaveBeenCalledExactlyOnceWith({ username: '13912345678', pwd: 'new' })
})

test('binds a phone to the operator', async () => {
  vi.spyOn(user, 'getSmsVerifyCode').mockResolvedValue(reply({ md5n: 'token' }))
  const bind = vi.spyOn(user, 'bindPhoneNumber').mockRejectedValueOnce(new ApiResult('error')).mockResolvedValue(reply(undefined))
  const { page, finish } = opened({ unbind: true })
  expect(page.title).toBe('绑定手机')
  await page.getcode()
  await page.bindphone()
  expect(feedback.notice.text).toBe('绑定手机号失败')
  await page.bindphone()
  expect(bind).toHaveBeenLastCalledWith({ chckcode: '1234', phonenumber: '13912345678', md5n: 'token' })
  expect(finish).toHaveBeenCalledExactlyOnceWith({ phone: '13912345678' })
})

test.each([
  [{ ...typed, phonenumber: '12912345678' }, '手机号码有误，请重填！'],
  [{ ...typed, smscode: '' }, '请输入信息！'],
  [{ ...typed, password: '' }, '请输入信息！'],
])('resets nothing with %j', async (fields, message) => {
  vi.spyOn(user, 'getImgCode').mockResolvedValue(reply({}))
  const reset = vi.spyOn(user, 'resetSysPwd')
  await opened({ resetPwdAndOp: true }, fields).page.bindphone()
  expect(feedback.notice.text).toBe(message)
  expect(reset).not.toHaveBeenCalled()
})
