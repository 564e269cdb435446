import { expect, test, vi } from 'vitest'
import { feedback } from '@/platform/feedback'
import { ApiResult } from '@/services/ApiResult'
import { user } from '@/services/user'
import { Info } from './info'

const reply = <T>(data: T) => Promise.resolve({ type: 'normal' as const, reqid: '', msg: '', data })

async function opened() {
  vi.spyOn(user, 'getOpConfig').mockReturnValue(reply({ detail: { opname: '何静' } }))
  const page = new Info()
  page.onLoad()
  await vi.waitFor(() => expect(page.record).not.toBe('loading'))
  return page
}

test('a name that never came is not stored over the one that the company has', async () => {
  vi.spyOn(user, 'getConfigDataSource').mockRejectedValueOnce(new ApiResult('error'))
  const save = vi.spyOn(user, 'saveConfigDataSource')
  const page = await opened()
  expect(page.loadFailure).toBe('获取用户信息失败')
  page.enterblur()
  expect(save).not.toHaveBeenCalled()
})

test('leaving waits for a name that is being stored, and asks where it was refused', async () => {
  vi.spyOn(user, 'getConfigDataSource').mockReturnValue(reply({ _companyinfo: { realcompanyname: '禾顺', oldcompanyname: '禾顺' } }))
  const save = vi.spyOn(user, 'saveConfigDataSource').mockRejectedValueOnce(new ApiResult('error')).mockReturnValue(reply({}))
  const page = await opened()
  const finish = vi.spyOn(page, 'finish').mockReturnValue()
  page.userInfo.realcompanyname = '禾顺五金'
  page.setDataChanged(true)
  page.enterblur()
  const leaving = page.clickSure()
  await vi.waitFor(() => expect(feedback.dialogs).toHaveLength(1))
  expect(page.userInfo.realcompanyname).toBe('禾顺五金')
  feedback.dialogs[0]!.answer('cancel')
  await leaving

  page.enterblur()
  await page.clickSure()
  expect(save).toHaveBeenLastCalledWith({ _companyinfo: { realcompanyname: '禾顺五金', oldrealcompanyname: '禾顺' } })
  expect(finish).toHaveBeenCalledOnce()
})

test('a name whose answer takes long holds nobody back', async () => {
  vi.spyOn(user, 'getConfigDataSource').mockReturnValue(reply({ _companyinfo: { realcompanyname: '禾顺' } }))
  let answer!: () => void
  vi.spyOn(user, 'saveConfigDataSource').mockReturnValue(new Promise(resolve => answer = () => resolve(reply({}) as never)))
  const page = await opened()
  page.onReady()
  const finish = vi.spyOn(page, 'finish').mockReturnValue()
  page.userInfo.realcompanyname = '大昌'
  page.enterblur()
  void page.clickSure()
  void page.clickSure()
  await vi.waitFor(() => expect(feedback.dialogs).toMatchObject([{ title: '正在保存，确定退出吗?' }]))
  // Once it is stored there is nothing left to ask.
  answer()
  await vi.waitFor(() => expect(finish).toHaveBeenCalledOnce())
  expect(feedback.dialogs).toEqual([])
})

test('a refused company name is still asked about after another name was stored', async () => {
  vi.spyOn(user, 'getConfigDataSource').mockReturnValue(reply({ _companyinfo: { realcompanyname: '禾顺' } }))
  vi.spyOn(user, 'saveConfigDataSource').mockRejectedValue(new ApiResult('error', '公司名称已存在'))
  vi.spyOn(user, 'changeOpName').mockReturnValue(reply({}))
  const page = await opened()
  page.onReady()
  page.userInfo.realcompanyname = '大昌'
  page.enterblur()
  page.opInfo.opname = '何静静'
  page.userblur()
  void page.clickSure()
  await vi.waitFor(() => expect(feedback.dialogs).toHaveLength(1))
  expect(page).toMatchObject({ enterfocus: true, userfocus: false })
  feedback.dialogs[0]!.answer('cancel')
})
