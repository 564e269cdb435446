import { expect, test, vi } from 'vitest'
import { feedback } from '@/platform/feedback'
import { NoAnswer } from '@/services/ApiResult'
import request from '@/services/request'
import { Rebuild } from './rebuild'

const chosen = (page: Rebuild) => page.options.filter(({ checked }) => checked).map(({ value, disabled }) => disabled ? `(${value})` : value).join(' ')

/** In brackets: taken along by another choice. */
test.each([
  ['goods', '(draft) (inistock) goods'],
  ['inistock goods goods', ''],
  ['op goods draft goods', '(draft) op'],
  ['dealer clerk', '(draft) (iniarap) dealer (dhop) clerk (op)'],
  ['dealer clerk dealer', '(draft) (dhop) clerk (op)'],
  ['dealer clerk dealer clerk', ''],
])('taps on %s choose %s', (taps, expected) => {
  const page = new Rebuild()
  for (const tap of taps.split(' ')) page.clickBill(page.options.find(({ value }) => value === tap)!)
  expect(chosen(page)).toBe(expected)
})

test('one rebuild runs at a time, only with the password typed twice, and none while its success is being read', async () => {
  vi.useFakeTimers()
  const post = vi.spyOn(request, 'post').mockResolvedValue({ type: 'normal', reqid: '', msg: '', data: { result: 'ok' } as never })
  const page = new Rebuild()
  const back = vi.spyOn(page, 'onBackClick').mockReturnValue()
  for (const [password, passwordconfirm, text] of [
    ['', 'a', '请输入登录密码！'],
    ['a', '', '请输入确认密码！'],
    ['a', 'b', '登录密码和确认密码不一致，请重新输入!'],
  ]) {
    Object.assign(page, { password, passwordconfirm })
    await page.clickSure()
    expect(feedback.notice.text).toBe(text)
  }
  expect(page.password + page.passwordconfirm).toBe('')

  page.clickBill(page.options[0]!)
  Object.assign(page, { password: 'a', passwordconfirm: 'a' })
  void page.clickSure()
  await vi.advanceTimersByTimeAsync(1900)
  await page.clickSure()
  expect(back).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(100)
  expect(back).toHaveBeenCalledOnce()
  expect(post.mock.calls).toEqual([['qx.erp.bll.profilerebuilder.reuild', {
    pagetype: 'erp', password: 'a', passwordconfirm: 'a',
    draftenable: false, inistockenable: true, dhopenable: true, iniarapenable: true, openable: true, membercardenable: false,
    draft: true, inistock: false, iniarap: false, iniaccount: false, goods: false, dealer: false, dhop: false, clerk: false, op: false,
  }]])
})

test('what may still run is not sent again unasked, from a page opened anew either; no lock outlives its page', async () => {
  vi.useFakeTimers()
  const post = vi.spyOn(request, 'post').mockReset()
  const opened = () => Object.assign(new Rebuild(), { password: 'a', passwordconfirm: 'a' })
  let lose!: (error: NoAnswer) => void
  post.mockReturnValueOnce(new Promise((_answer, fail) => lose = fail))
  const left = opened()
  void left.clickSure()
  left.onUnload()

  for (const [answer, calls] of [['cancel', 1], ['cancel', 1], ['confirm', 2]] as const) {
    if (answer === 'confirm') post.mockResolvedValueOnce({ type: 'normal', reqid: '', msg: '', data: { result: 'ok' } as never })
    const page = opened()
    void page.clickSure()
    await vi.advanceTimersByTimeAsync(0)
    expect(feedback.dialogs[0]?.confirmText).toBe('再次重建')
    feedback.dialogs[0]!.answer(answer)
    await vi.advanceTimersByTimeAsync(0)
    expect(post).toHaveBeenCalledTimes(calls)
    expect(page.operationStatus.rebuild).toBe(answer === 'confirm')
    page.onUnload()
    await vi.advanceTimersByTimeAsync(0)
    expect(page.operationStatus.rebuild).toBe(false)
    lose(new NoAnswer())
  }
})
