/*
 * Checks how Info stores the two names and when it lets the operator leave. A test changes a name,
 * calls the blur method that sends it, and then clickSure, which waits for the request and asks if
 * a change is still unsaved. The answers decide whether storing succeeds, is refused or hangs.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { feedback } from '@/platform/feedback'
import { ApiResult } from '@/services/ApiResult'
import { type Call, fakeService, settled } from '@/services/fakeService'
import { Info } from './info'

/** What the service answers next to each method; a method without an answer stays open. */
let answers: Record<string, unknown>
let calls: Call[]
const saved = () => calls.filter(({ name }) => name === 'saveconfigdatasource')

beforeEach(() => {
  answers = {
    getconfigdatasource: { _companyinfo: { realcompanyname: '禾顺', oldcompanyname: '禾顺' } },
    getopconfig: { detail: { opname: '何静' } },
  }
  calls = fakeService(answers)
})

/**
 * Lets the answers to onLoad arrive before onReady runs, so a test starts with the names loaded or
 * their failure known.
 */
async function opened() {
  const page = new Info()
  page.onLoad()
  await settled()
  page.onReady()
  return page
}

test('a company name that failed to load is not overwritten', async () => {
  answers.getconfigdatasource = new ApiResult('error')
  const page = await opened()
  expect(page.loadFailure).toBe('获取用户信息失败')
  // userInfo is still empty here, so a request would carry no name at all.
  page.enterblur()
  expect(saved()).toEqual([])
})

test('leaving waits for a name that is being stored, and asks if the service refused it', async () => {
  answers.saveconfigdatasource = new ApiResult('error')
  const page = await opened()
  const finish = vi.spyOn(page, 'finish').mockReturnValue()
  page.userInfo.realcompanyname = '禾顺五金'
  page.enterblur()
  const leaving = page.clickSure()
  await vi.waitFor(() => expect(feedback.dialogs).toHaveLength(1))
  expect(page.userInfo.realcompanyname).toBe('禾顺五金')
  feedback.dialogs[0]!.answer('cancel')
  await leaving

  answers.saveconfigdatasource = {}
  page.enterblur()
  await page.clickSure()
  // The refused attempt left the loaded name as the old one, which the service gets along with the
  // new.
  expect(saved().at(-1)!.data).toEqual({ _companyinfo: { realcompanyname: '禾顺五金', oldrealcompanyname: '禾顺' } })
  expect(finish).toHaveBeenCalledOnce()
})

test('leaving asks if storing a name takes long; once the name is stored, the question goes and the page closes', async () => {
  const page = await opened()
  const finish = vi.spyOn(page, 'finish').mockReturnValue()
  page.userInfo.realcompanyname = '大昌'
  page.enterblur()
  void page.clickSure()
  // A second tap while the first still waits must not add another dialog or finish the page twice.
  void page.clickSure()
  await vi.waitFor(() => expect(feedback.dialogs).toMatchObject([{ title: '正在保存，确定退出吗?' }]))
  await saved()[0]!.answer({})
  await vi.waitFor(() => expect(finish).toHaveBeenCalledOnce())
  expect(feedback.dialogs).toEqual([])
})

test('a refused company name still counts as unsaved after the operator\'s name was stored', async () => {
  Object.assign(answers, { saveconfigdatasource: new ApiResult('error', '公司名称已存在'), changeopname: {} })
  const page = await opened()
  page.userInfo.realcompanyname = '大昌'
  page.enterblur()
  page.opInfo.opname = '何静静'
  page.userblur()
  // Storing one name compares both with what the service has, so the refused company name keeps
  // the page unsaved.
  void page.clickSure()
  await vi.waitFor(() => expect(feedback.dialogs).toHaveLength(1))
  expect(page).toMatchObject({ enterfocus: true, userfocus: false })
  feedback.dialogs[0]!.answer('cancel')
})
