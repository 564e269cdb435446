import { afterEach, expect, test, vi } from 'vitest'
import { PageParamStore } from '@/core/PageParamStore'
import { feedback } from '@/platform/feedback'
import { ApiResult } from '@/services/ApiResult'
import request from '@/services/request'
import { MessageCentre } from './message'
import { PageHomeMsg } from './messagelist'

afterEach(() => { vi.restoreAllMocks() })

const settle = () => new Promise(resolve => setTimeout(resolve))
const reply = (data: object) => ({ type: 'normal' as const, reqid: '', msg: '', data: data as never })
const message = (msgtype: string, title: string, modifytime: string, flag = 0) => ({ id: 1, msgtype, title, modifytime, flag, param: '' })

test('each category tells of its newest unread message; without an answer the last figures stay', async () => {
  const answer = vi.spyOn(request, 'post').mockRejectedValueOnce(new ApiResult('error'))
  const page = new MessageCentre()
  const shown = async () => {
    page.onShow()
    await settle()
    return page.categories.map(({ unread, newMsg, newmsgtime }) => [unread, newMsg, newmsgtime].join('|'))
  }
  expect(await shown()).toEqual(Array(4).fill('0|加载失败|'))

  const nothing = '0|暂时没有新消息|'
  answer.mockResolvedValueOnce(reply({ datasource: [
    message('mallorder_submit', 'A', '2026-12-25 09:00:00'),
    message('mallorder_submit', 'B', '2026-12-25 09:00:00'),
    message('mallorder_submit', 'older', '2026-12-24 23:59:59'),
    message('mallorder_submit', 'read', '2026-12-25 10:00:00', 1),
    message('buyorder_submit', 'read', '2026-12-25 10:00:00', 1),
    message('else', 'C', '2026-12-25 10:00:00'),
  ] }))
  const known = [nothing, nothing, '3|B|2026-12-25', nothing]
  expect(await shown()).toEqual(known)
  answer.mockResolvedValueOnce(reply({ datasource: [] })).mockResolvedValueOnce(reply({}))
  expect(await shown()).toEqual(known)
  expect(await shown()).toEqual(known)
})

test.each([
  ['saleorder_submit', '{"billid":7}', 'saleorderdraft', { billid: 7 }],
  ['buyorder_submit', '{"billid":7}', 'buyorderdraft', { billid: 7 }],
  ['mallorder_submit', '{"billid":7}', 'shoporder', { billid: 7 }],
  ['manage_submit', '', 'saledetail', { begindate: '2026-12-25', enddate: '2026-12-25', type: 'bill' }],
  ['manage_submit', '{"begindate":"2026-12-01","enddate":"2026-12-24"}', 'saledetail', { begindate: '2026-12-01', enddate: '2026-12-24', type: 'bill' }],
  ['manage_submit', 'yesterday'],
  ['saleorder_submit', ''],
  ['else', '{"billid":7}'],
])('a message of %s about %s leads to %s', async (msgtype, param, view?: string, data?: object) => {
  const post = vi.spyOn(request, 'post').mockResolvedValue(reply({ success: true }))
  const page = new PageHomeMsg()
  const openView = vi.spyOn(page, 'openView').mockReturnValue()
  const row = { ...message(msgtype, 'A', '2026-12-25 09:00:00'), param }
  page.viewDetail(row)
  await settle()
  page.viewDetail(row)
  expect(post.mock.calls).toEqual([['qx.erp.bll.api.messageserver.setmessagesflag', { id: ['1'], flag: 1 }]])
  expect(row.flag).toBe(1)
  expect(openView.mock.calls).toEqual(view ? [[view, data], [view, data]] : [])
})

test('a message that could not be marked stays unread, and the list asks for its category alone', async () => {
  const post = vi.spyOn(request, 'post').mockResolvedValueOnce(reply({ datasource: [], rowcount: 0 })).mockRejectedValue(new ApiResult('error', '没有权限'))
  const page = new PageHomeMsg()
  page.onLoad({ __param_id__: String(PageParamStore.setPageParam({ type: 'manage_submit', title: '经营概况', onlyshowNew: false })) })
  expect(page.title).toBe('经营概况')
  expect(post.mock.calls[0]![1]).toMatchObject({ conditionparam: { msgtype: 'manage_submit', showline: true } })
  const row = message('else', 'A', '2026-12-25 09:00:00')
  page.viewDetail(row)
  await settle()
  expect(row.flag).toBe(0)
  expect(feedback.notice.text).toBe('没有权限')
})
