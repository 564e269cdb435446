/*
 * Covers the message centre and the list behind a category. The first two tests feed answers to
 * MessageCentre and read its categories; the others click rows of PageHomeMsg and check the page
 * that opens and the request that marks a row as read.
 */
import { expect, test, vi } from 'vitest'
import { openedPage } from '@/core/openedPage'
import { feedback } from '@/platform/feedback'
import { ApiResult } from '@/services/ApiResult'
import { fakeService, settled } from '@/services/fakeService'
import { MessageCentre } from './message'
import { PageHomeMsg } from './messagelist'

const message = (msgtype: string, title: string, modifytime: string, flag = 0) => ({ id: 1, msgtype, title, modifytime, flag, param: '' })

test('each category shows its newest unread message, and keeps it when the next answer brings none', async () => {
  const answers: Record<string, unknown> = { getmessagelist: new ApiResult('error') }
  fakeService(answers)
  const page = new MessageCentre()
  const shown = async () => {
    page.onShow()
    await settled()
    return page.categories.map(({ unread, newMsg, newmsgtime }) => [unread, newMsg, newmsgtime].join('|'))
  }
  // No answer has arrived yet, so MsgData is undefined and the categories report the failure
  // instead of an empty list.
  expect(await shown()).toEqual(Array(4).fill('0|加载失败|'))

  const nothing = '0|暂时没有新消息|'
  // Three unread mall orders count. A and B share the newest time, and the later row wins, so B
  // shows; the row of 10:00 is newer but already read. The type else belongs to no category.
  answers.getmessagelist = { datasource: [
    message('mallorder_submit', 'A', '2026-12-25 09:00:00'),
    message('mallorder_submit', 'B', '2026-12-25 09:00:00'),
    message('mallorder_submit', 'older', '2026-12-24 23:59:59'),
    message('mallorder_submit', 'read', '2026-12-25 10:00:00', 1),
    message('buyorder_submit', 'read', '2026-12-25 10:00:00', 1),
    message('else', 'C', '2026-12-25 10:00:00'),
  ] }
  const known = [nothing, nothing, '3|B|2026-12-25', nothing]
  expect(await shown()).toEqual(known)
  for (const answer of [{ datasource: [] }, {}]) {
    answers.getmessagelist = answer
    expect(await shown()).toEqual(known)
  }
})

test('who comes back before the first answer is not told that it failed', async () => {
  const calls = fakeService()
  const page = new MessageCentre()
  page.onShow()
  page.onShow()
  // The second onShow supersedes this request. Its answer is dropped while loading stays true, so
  // the text is empty rather than a failure.
  await calls[0]!.answer({ datasource: [] })
  expect(page.categories[0]!.newMsg).toBe('')
})

// An empty param parses as an empty record: a manage_submit message then takes its own day for
// both dates, while a bill message has no billid and opens nothing. Text that isn't JSON opens
// nothing either, nor does a type without a page.
test.each([
  ['saleorder_submit', '{"billid":7}', 'saleorderdraft', { billid: 7 }],
  ['buyorder_submit', '{"billid":7}', 'buyorderdraft', { billid: 7 }],
  ['mallorder_submit', '{"billid":7}', 'shoporder', { billid: 7 }],
  ['manage_submit', '', 'saledetail', { begindate: '2026-12-25', enddate: '2026-12-25', type: 'bill' }],
  ['manage_submit', '{"begindate":"2026-12-01","enddate":"2026-12-24"}', 'saledetail', { begindate: '2026-12-01', enddate: '2026-12-24', type: 'bill' }],
  ['manage_submit', 'yesterday'],
  ['saleorder_submit', ''],
  ['else', '{"billid":7}'],
])('a message of type %s about %s opens %s', async (msgtype, param, view?: string, data?: object) => {
  const calls = fakeService({ setmessagesflag: { success: true } })
  const page = new PageHomeMsg()
  const openView = vi.spyOn(page, 'openView').mockReturnValue()
  const row = { ...message(msgtype, 'A', '2026-12-25 09:00:00'), param }
  page.viewDetail(row)
  await settled()
  page.viewDetail(row)
  // The first click sets flag to 1, so the second opens the page again without another request.
  expect(calls).toMatchObject([{ method: 'qx.erp.bll.api.messageserver.setmessagesflag', data: { id: ['1'], flag: 1 } }])
  expect(row.flag).toBe(1)
  expect(openView.mock.calls).toEqual(view ? [[view, data], [view, data]] : [])
})

test('the list asks for the messages of its category, and one that could not be marked as read stays unread', async () => {
  const calls = fakeService({ setmessagesflag: new ApiResult('error', '没有权限') })
  const page = openedPage(PageHomeMsg, { type: 'manage_submit', title: '经营概况', onlyshowNew: false })
  expect(page.title).toBe('经营概况')
  expect(calls[0]!.data).toMatchObject({ conditionparam: { msgtype: 'manage_submit', showline: true } })
  const row = message('else', 'A', '2026-12-25 09:00:00')
  page.viewDetail(row)
  await settled()
  expect(row.flag).toBe(0)
  expect(feedback.notice.text).toBe('没有权限')
})
