/*
 * Covers which entries a series of taps leaves chosen, what a rebuild checks and sends, and how a
 * missing answer affects pages opened later. The flag for that answer belongs to the module, so
 * the tests share it: the second test ends with an answered rebuild, which leaves it false for the
 * third.
 */
import { expect, test, vi } from 'vitest'
import { feedback } from '@/platform/feedback'
import { NoAnswer } from '@/services/ApiResult'
import { fakeService } from '@/services/fakeService'
import { Rebuild } from './rebuild'

const chosen = (page: Rebuild) => page.options.filter(({ checked }) => checked).map(({ value, disabled }) => disabled ? `(${value})` : value).join(' ')

/** Entries in brackets are cleared along with another one, and can't be tapped. */
test.each([
  ['goods', '(draft) (inistock) goods'],
  ['inistock goods goods', ''],
  ['op goods draft goods', '(draft) op'],
  ['dealer clerk', '(draft) (iniarap) dealer (dhop) clerk (op)'],
  ['dealer clerk dealer', '(draft) (dhop) clerk (op)'],
  ['dealer clerk dealer clerk', ''],
])('taps on %s choose %s', (taps, expected) => {
  const page = new Rebuild()
  // The option is looked up again for each tap, because earlier taps change its state. In 'op
  // goods draft goods' the tap on draft is ignored, and the last tap frees inistock but not draft,
  // which op still takes.
  for (const tap of taps.split(' ')) page.clickBill(page.options.find(({ value }) => value === tap)!)
  expect(chosen(page)).toBe(expected)
})

test('a rebuild needs the password twice, and another tap does nothing until the page has closed', async () => {
  vi.useFakeTimers()
  const calls = fakeService({ reuild: { result: 'ok' } })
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
  // The page closes 2000 ms after the answer, so at 1900 ms the lock still holds and the second
  // tap sends nothing.
  await vi.advanceTimersByTimeAsync(1900)
  await page.clickSure()
  expect(back).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(100)
  expect(back).toHaveBeenCalledOnce()
  expect(calls).toMatchObject([{ method: 'qx.erp.bll.profilerebuilder.reuild' }])
  expect(calls[0]!.data).toEqual({
    pagetype: 'erp', password: 'a', passwordconfirm: 'a',
    draftenable: false, inistockenable: true, dhopenable: true, iniarapenable: true, openable: true, membercardenable: false,
    draft: true, inistock: false, iniarap: false, iniaccount: false, goods: false, dealer: false, dhop: false, clerk: false, op: false,
  })
})

test('a rebuild without an answer is only repeated if the operator agrees, also on a page opened later', async () => {
  vi.useFakeTimers()
  let answer: object | undefined
  const calls = fakeService(() => answer)
  const opened = () => Object.assign(new Rebuild(), { password: 'a', passwordconfirm: 'a' })
  const left = opened()
  // With `answer` still undefined this request stays open, and leaving the page doesn't reset the
  // flag.
  void left.clickSure()
  left.onUnload()

  // The first cancel meets a request that is still open, the second one that has failed with
  // `NoAnswer`. Both must lead to the question.
  for (const [choice, sent] of [['cancel', 1], ['cancel', 1], ['confirm', 2]] as const) {
    answer = { result: 'ok' }
    const page = opened()
    void page.clickSure()
    await vi.advanceTimersByTimeAsync(0)
    expect(feedback.dialogs[0]?.confirmText).toBe('再次重建')
    feedback.dialogs[0]!.answer(choice)
    await vi.advanceTimersByTimeAsync(0)
    expect(calls).toHaveLength(sent)
    expect(page.operationStatus.rebuild).toBe(choice === 'confirm')
    page.onUnload()
    await vi.advanceTimersByTimeAsync(0)
    expect(page.operationStatus.rebuild).toBe(false)
    void calls[0]!.fail(new NoAnswer())
  }
})
