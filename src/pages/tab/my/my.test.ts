/*
 * Tests SettingsTab with a fake service: its menu by powers, what onShow loads, signing out and
 * calling support. onShow starts four requests, and a test answers just the ones it is about; the
 * rest stay open and change nothing. Token, storage, notices and spies outlive a single test, so
 * the hooks reset them.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { config } from '@/core/config'
import * as navigation from '@/core/navigation'
import { feedback, hideLoading, showLoading } from '@/platform/feedback'
import { writeStored } from '@/platform/storage'
import { ApiResult } from '@/services/ApiResult'
import { fakeService, settled } from '@/services/fakeService'
import { Request } from '@/services/request'
import { tools } from '@/device/tools'
import { SettingsTab } from './my'

// Wraps the module's exports in spies that still run the real code, so one test can replace
// relaunchPage.
vi.mock('@/core/navigation', { spy: true })

/** What the service answers next to each method; a method without an answer stays open. */
let answers: Record<string, unknown>

beforeEach(() => {
  answers = {}
  // Looks the answer up at the time of each request, so a test can swap it between two calls of
  // onShow.
  fakeService(({ name }) => answers[name])
  vi.spyOn(tools, 'speak').mockReturnValue()
  // Removes a message that the test before left on the screen.
  showLoading()
  hideLoading()
})
afterEach(() => {
  vi.restoreAllMocks()
  Request.clearToken()
  localStorage.clear()
})

// The Bluetooth entry has no billtype and shows without any power. An empty list of powers, as for
// 53, hides the entry; an administrator sees all six.
test.each([
  ['nothing', {}, {}, ['蓝牙设置']],
  ['some', {}, { 10030202: [8], 222: [15], 53: [] }, ['打印设置', '蓝牙设置', '操作日志']],
  ['everything', { IsAdministrator: true }, {}, ['参数设置', '打印设置', '蓝牙设置', '系统重建', '操作日志', '店铺设置']],
])('the menu of an operator who may see %s', (_name, userinfo, powers, titles) => {
  config.setCurentUser({ userinfo })
  config.setAllPowers(powers)
  const page = new SettingsTab()
  page.onLoad()
  expect(page.menu.map(({ title }) => title)).toEqual(titles)
})

test('each time the tab shows, it counts and announces the unread messages; a late answer is ignored', async () => {
  const page = new SettingsTab()
  let answerLate!: (data: unknown) => void
  // This request is overtaken by the next onShow; its single unread row would otherwise turn the
  // count into 1.
  answers.getmessagelist = new Promise(resolve => answerLate = resolve)
  page.onShow()
  answers.getmessagelist = { datasource: [{ flag: 0 }, { flag: 1 }, {}, { flag: null }] }
  page.onShow()
  await settled()
  answerLate({ datasource: [{ flag: 0 }] })
  await settled()
  expect(page.NewmessageNo).toBe(2)
  page.onShow()
  await settled()
  // An answer without a list keeps the count of 2 and stays silent, so four shows give only two
  // announcements.
  answers.getmessagelist = {}
  page.onShow()
  await settled()
  expect(page.NewmessageNo).toBe(2)
  expect(vi.mocked(tools.speak).mock.calls).toEqual([['您有2条新消息，请注意查收！'], ['您有2条新消息，请注意查收！']])
})

// The service's own text goes before the page's default. An empty text means no notice, as for the
// contact, whose failure is not reported.
test.each([
  ['getconfigdatasource', new ApiResult('error'), '获取用户信息失败'],
  ['getopconfig', new ApiResult('error'), '获取操作员信息失败'],
  ['getopconfig', new ApiResult('error', '服务器端返回错误格式'), '服务器端返回错误格式'],
  ['getopconfig', new ApiResult('error', '没有权限', undefined, '', true), ''],
  ['getcustomerexclusiveservice', new ApiResult('error'), ''],
])('after a failed %s the page keeps what it shows', async (method, failure, text) => {
  const page = new SettingsTab()
  const known = { userinfo: { logoimg: '/a.png' }, opInfo: { opname: '何静' }, contact: { qq: '1', cellphone: '2' } }
  Object.assign(page, known)
  answers[method] = failure
  page.onShow()
  await settled()
  expect(page).toMatchObject(known)
  expect(feedback.notice.text).toBe(text)
})

test('signing out clears the stored sign-in before the login page opens', () => {
  Request.setToken('session', 'token')
  for (const key of ['_productv', '_username', '_pwdsign', 'loginstatus']) writeStored(key, 'x')
  const opened = vi.mocked(navigation.relaunchPage).mockImplementation(() => {
    // These checks run at the moment relaunchPage is called, so they prove the order and not only
    // the final state.
    expect(localStorage).toHaveLength(0)
    expect(Request.getTokenString()).toBe('')
  })
  new SettingsTab().logout()
  expect(opened).toHaveBeenCalledExactlyOnceWith({ name: 'login', data: {} })
})

test('says so when a phone call fails; a phone number that comes as a figure can be called', async () => {
  const page = new SettingsTab()
  page.openContact()
  expect(feedback.notice.text).toBe('暂无客服电话')
  page.contact = { cellphone: '无' }
  await page.callPhone()
  expect(feedback.notice.text).toBe('失败')

  const call = vi.fn((_number: string, callback: (placed: boolean) => void) => callback(true))
  window.tallyfenPlugins = { phone: { call } }
  page.contact = { cellphone: 13800138000 as never }
  await page.callPhone()
  expect(call.mock.lastCall![0]).toBe('13800138000')
})
