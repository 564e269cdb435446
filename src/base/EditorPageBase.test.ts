import { expect, test, vi } from 'vitest'
import { PageParamStore } from '@/core/PageParamStore'
import { feedback } from '@/platform/feedback'
import { ApiResult } from '@/services/ApiResult'
import { baseinfoService } from '@/services/baseinfoService'
import { Request } from '@/services/request'
import { EditorPageBase } from './EditorPageBase'

const reply = <T>(data: T) => ({ type: 'normal' as const, reqid: '', msg: '', data })

class Editor extends EditorPageBase {
  override bastype = 'fee'
  override primaryKey = 'aid'
}

function opened<T extends Editor>(params: object, Page: new () => T = Editor as new () => T): T {
  const page = new Page()
  page.onLoad({ __param_id__: String(PageParamStore.setPageParam(params)) })
  return page
}

test.each([
  ['failed', () => Promise.reject(new ApiResult('error')), '获取详情失败，请检查网络重新打开'],
  ['brought nothing', () => Promise.resolve(reply(undefined as never)), '获取详情失败，请检查网络重新打开'],
  ['has not come', () => new Promise<never>(() => {}), '正在加载...'],
])('stores nothing over a record whose loading %s', async (_, load, text) => {
  const getOne = vi.spyOn(baseinfoService, 'getInfoDetails').mockImplementation(load)
  const page = opened({ aid: 7 })
  expect(getOne).toHaveBeenCalledWith({ bastype: 'fee', data: { aid: 7 } })
  await new Promise(done => setTimeout(done))
  const save = vi.fn()
  await page.exclusive('save', save)
  expect(save).not.toHaveBeenCalled()
  expect(feedback.notice.text).toBe(text)
})

test('asks again for a record that did not come', async () => {
  const getOne = vi.spyOn(baseinfoService, 'getInfoDetails').mockRejectedValueOnce(new ApiResult('error', '网络错误'))
  const page = opened({ aid: 7 })
  await vi.waitFor(() => expect(page).toMatchObject({ record: 'failed', loadFailure: '网络错误' }))
  getOne.mockResolvedValueOnce(reply({ aid: 7, fullname: '水费' }))
  await page.reloadRecord()
  expect(page).toMatchObject({ record: 'there', values: { fullname: '水费' } })
})

test('of two proposed codes the one asked for last stays, and nothing else of the blank record', async () => {
  const answers: ((code: string) => void)[] = []
  vi.spyOn(baseinfoService, 'getNewCode').mockImplementation(() => new Promise((resolve) => {
    answers.push(code => resolve(reply({ code, fullname: '' })))
  }))
  const page = opened({ pagetype: 'modify' }) // names no record: a new one
  page.values.fullname = '水费'
  const latest = page.getNewCode({ data: { parentid: 3 } })
  answers[1]!('0301')
  answers[0]!('0001')
  await latest
  await new Promise(done => setTimeout(done))
  expect(page).toMatchObject({ pagetype: 'add', values: { code: '0301', fullname: '水费' } })
})

test.each([
  [{ aid: 7, record: { flag: 0 } }, true, false],
  [{ aid: 7, record: { flag: 1 } }, false, true],
  [{ aid: 7, record: { flag: 0, isparent: 1 } }, false, false],
  [{}, false, false],
])('a record that the opener brought along: %j', (params, deletable, restorable) => {
  vi.spyOn(baseinfoService, 'getNewCode').mockReturnValue(new Promise(() => {}))
  class Given extends Editor {
    override async getOne() { this.onAfterDataLoad(this._request_params.record) }
  }
  expect(opened(params, Given)).toMatchObject({ isShowDel: deletable, isShowReturnTo: restorable })
})

test('whatever is typed or chosen is unsaved input, what the page fills in is none', async () => {
  vi.spyOn(baseinfoService, 'getInfoDetails').mockResolvedValue(reply({ aid: 7, fullname: '水费', lines: [{ memo: '' }] }))
  const page = opened({ aid: 7 })
  page.onReady()
  await vi.waitFor(() => expect(page.values.fullname).toBe('水费'))
  vi.spyOn(baseinfoService, 'getNewCode').mockResolvedValue(reply({ code: '0301' }))
  await page.getNewCode()
  expect(page).toMatchObject({ values: { code: '0301' }, dataChanged: false })

  page.values.lines[0].memo = '每月'
  expect(page.dataChanged).toBe(true)
  page.setDataChanged(false)
  page.execCallbackAndMapping(undefined, page.values, { cid: 'cid' }, { cid: 3 })
  expect(page.dataChanged).toBe(true)
})

test('asks before it drops what was typed, even over an open picker', async () => {
  const page = new Editor()
  const leave = vi.spyOn(page as unknown as { navigate(): void }, 'navigate').mockReturnValue()
  page.setDataChanged(true)
  expect(page.onBackPress()).toBe(true)
  expect(feedback.dialogs[0]).toMatchObject({ title: '确定退出吗?', confirmText: '继续退出' })
  feedback.dialogs[0]!.answer('cancel')
  await new Promise(done => setTimeout(done))
  expect(leave).not.toHaveBeenCalled()

  void page.onBackClick()
  feedback.dialogs[0]!.answer('confirm')
  await vi.waitFor(() => expect(leave).toHaveBeenCalledOnce())
})

test('sends again what the operator wants in spite of a refusal, and takes no second tap meanwhile', async () => {
  const page = new Editor()
  const send = vi.fn().mockRejectedValueOnce(new ApiResult('zeroprice_error')).mockResolvedValue('stored')
  const taken: unknown[] = []
  const post = (wanted?: boolean) => page.exclusive('post', async () => {
    taken.push(await page.sendOrAsk(send, async () => {
      await post(true)
      return wanted
    }))
  }, '提单失败')
  await post(true)
  expect(taken).toEqual(['stored'])

  feedback.notice.text = ''
  send.mockClear().mockRejectedValue(new ApiResult('zeroprice_error'))
  await post(false)
  expect(feedback.notice.text).toBe('')
  await post()
  expect(feedback.notice.text).toBe('提单失败')
  expect(send).toHaveBeenCalledTimes(2)
})

test('asks and stores nothing more for an operator who has left, and tells so', async () => {
  const page = opened({}, class extends Editor {
    override async getNewCode() {}
    ready = () => this.isReady()
  })
  const overrule = vi.fn()
  await page.exclusive('save', async () => {
    page.onUnload()
    await page.sendOrAsk(() => Promise.reject(new ApiResult('zeroprice_error', '单价为0')), overrule)
  })
  expect([overrule.mock.calls, feedback.notice.text]).toEqual([[], '单价为0\n已退出，操作没有完成'])
  Request.setToken('s', 'tok')
  expect([await page.ready(), feedback.notice.text]).toEqual([false, '已退出，刚才填写的内容没有保存'])
})
