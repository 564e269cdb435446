/*
 * Checks how an editor loads, fills, guards and sends its record, by opening a page and reading
 * its state and the messages shown. `fakeService` takes the place of the server and lists the
 * requests in the order they were made, so a test decides when and in which order they are
 * answered. For a page opened with `openedPage`, `calls[0]` is the request that `onLoad` makes:
 * the record if `aid` is given, otherwise a new code.
 */
import { expect, test, vi } from 'vitest'
import { openedPage } from '@/core/openedPage'
import { feedback } from '@/platform/feedback'
import { ApiResult } from '@/services/ApiResult'
import { fakeService, settled } from '@/services/fakeService'
import { Request } from '@/services/request'
import { EditorPageBase } from './EditorPageBase'

class Editor extends EditorPageBase {
  override bastype = 'fee'
  override primaryKey = 'aid'
}

test.each([
  ['failed', new ApiResult('error'), '获取详情失败，请检查网络重新打开'],
  ['brought nothing', null, '获取详情失败，请检查网络重新打开'],
  ['has not ended', undefined, '正在加载...'],
])('stores nothing over a record whose loading %s', async (_, answer, text) => {
  const calls = fakeService(() => answer)
  const page = openedPage(Editor, { aid: 7 })
  expect(calls.map(({ data }) => data)).toEqual([{ bastype: 'fee', data: { aid: 7 } }])
  await settled()
  const save = vi.fn()
  // `values` is still empty here, so a save would overwrite the stored record with nothing.
  // `exclusive` has to refuse before it runs the action.
  await page.exclusive('save', save)
  expect(save).not.toHaveBeenCalled()
  expect(feedback.notice.text).toBe(text)
})

test('can load a record again after a failure', async () => {
  const calls = fakeService()
  const page = openedPage(Editor, { aid: 7 })
  await calls[0]!.fail(new ApiResult('error', '网络错误'))
  expect(page).toMatchObject({ record: 'failed', loadFailure: '网络错误' })
  // Not awaited: the promise settles only once the second request is answered below.
  void page.reloadRecord()
  await calls[1]!.answer({ aid: 7, fullname: '水费' })
  expect(page).toMatchObject({ record: 'there', values: { fullname: '水费' } })
})

test('fills in the code that was requested last, and nothing else of the blank record', async () => {
  const calls = fakeService()
  const page = openedPage(Editor, { pagetype: 'modify' }) // A new record, as no id is given.
  page.values.fullname = '水费'
  void page.getNewCode({ data: { parentid: 3 } })
  // The answers arrive in reverse order. `latest` keeps the second request under "code", so "0001"
  // is dropped. The empty `fullname` is ignored because only `code` is taken by default.
  await calls[1]!.answer({ code: '0301', fullname: '' })
  await calls[0]!.answer({ code: '0001', fullname: '' })
  expect(page).toMatchObject({ pagetype: 'add', values: { code: '0301', fullname: '水费' } })
})

test.each([
  [{ aid: 7, record: { flag: 0 } }, true, false],
  [{ aid: 7, record: { flag: 1 } }, false, true],
  [{ aid: 7, record: { flag: 0, isparent: 1 } }, false, false],
  [{}, false, false],
])('shows whether the record can be deleted or restored: %j', (params, deletable, restorable) => {
  fakeService()
  class Given extends Editor {
    /**
     * `onLoad` has stored the parameters before it calls this, so the record can come from them
     * without a request. With `{}` it isn't called, as the page then adds a record.
     */
    override async getOne() { this.onAfterDataLoad(this._request_params.record) }
  }
  expect(openedPage(Given, params)).toMatchObject({ isShowDel: deletable, isShowReturnTo: restorable })
})

test('what the operator types or chooses is unsaved input, what the page fills in is not', async () => {
  const calls = fakeService()
  const page = openedPage(Editor, { aid: 7 })
  page.onReady()
  await calls[0]!.answer({ aid: 7, fullname: '水费', lines: [{ memo: '' }] })
  void page.getNewCode()
  await calls[1]!.answer({ code: '0301' })
  expect(page).toMatchObject({ values: { code: '0301' }, dataChanged: false })

  // A change deep inside a list must count too, and at once: nothing is awaited before the check.
  page.values.lines[0].memo = '每月'
  expect(page.dataChanged).toBe(true)
  page.setDataChanged(false)
  page.execCallbackAndMapping(undefined, page.values, { cid: 'cid' }, { cid: 3 })
  expect(page.dataChanged).toBe(true)
})

test('asks before it closes with unsaved input', async () => {
  const page = new Editor()
  const leave = vi.spyOn(page as unknown as { navigate(): void }, 'navigate').mockReturnValue()
  page.setDataChanged(true)
  // True keeps the page open while the question waits for its answer.
  expect(page.onBackPress()).toBe(true)
  expect(feedback.dialogs[0]).toMatchObject({ title: '确定退出吗?', confirmText: '继续退出' })
  feedback.dialogs[0]!.answer('cancel')
  await settled()
  expect(leave).not.toHaveBeenCalled()

  void page.onBackClick()
  feedback.dialogs[0]!.answer('confirm')
  await vi.waitFor(() => expect(leave).toHaveBeenCalledOnce())
})

test('sends again if the operator overrules a refusal, and ignores a second tap meanwhile', async () => {
  const page = new Editor()
  const send = vi.fn().mockRejectedValueOnce(new ApiResult('zeroprice_error')).mockResolvedValue('stored')
  const taken: unknown[] = []
  const post = (wanted?: boolean) => page.exclusive('post', async () => {
    taken.push(await page.sendOrAsk(send, async () => {
      // Plays the second tap: "post" is still running, so this inner call sends nothing. The first
      // send is refused, `wanted` is true, and the second send gives the single "stored".
      await post(true)
      return wanted
    }))
  }, '提单失败')
  await post(true)
  expect(taken).toEqual(['stored'])

  feedback.notice.text = ''
  send.mockClear().mockRejectedValue(new ApiResult('zeroprice_error'))
  await post(false)
  // Whoever declines knows of the refusal already, so no message follows. With `undefined` the
  // failure text is shown instead. Each of the two posts sends once.
  expect(feedback.notice.text).toBe('')
  await post()
  expect(feedback.notice.text).toBe('提单失败')
  expect(send).toHaveBeenCalledTimes(2)
})

test('after the operator has left it stores and asks nothing, and says that the input is lost', async () => {
  class Leaving extends Editor {
    override async getNewCode() {}
    ready = () => this.isReady()
  }
  const page = openedPage(Leaving)
  const overrule = vi.fn()
  await page.exclusive('save', async () => {
    page.onUnload()
    await page.sendOrAsk(() => Promise.reject(new ApiResult('zeroprice_error', '单价为0')), overrule)
  })
  expect([overrule.mock.calls, feedback.notice.text]).toEqual([[], '单价为0\n已退出，操作没有完成'])
  Request.setToken('s', 'tok')
  // The array is evaluated from left to right, so the message is read after `ready` has finished.
  expect([await page.ready(), feedback.notice.text]).toEqual([false, '已退出，刚才填写的内容没有保存'])
})
