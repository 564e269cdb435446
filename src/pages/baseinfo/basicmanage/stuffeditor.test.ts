import { expect, test, vi } from 'vitest'
import { PageParamStore } from '@/core/PageParamStore'
import { ApiResult } from '@/services/ApiResult'
import { baseinfoService } from '@/services/baseinfoService'
import { StuffEditor } from './stuffeditor'

const clerk = { cid: 4, code: 'Z004', fullname: '王丽', gender: '1', gendername: '女', idcard: '', username: '', roles: '2', rolename: '销售员', opid: '', flag: '0', su: 0 }
const operator = { ...clerk, username: 'wangli', opid: 4, scope_bill_creator: 1 }

/** What is sent when the editor is saved after `edit`, or why it isn't. */
async function saved(data: object, edit: (page: StuffEditor) => void) {
  const modify = vi.spyOn(baseinfoService, 'modify').mockClear().mockResolvedValue({ type: 'normal', reqid: '', msg: '', data: {} })
  const page = new StuffEditor()
  const said = vi.spyOn(page, 'showMessage')
  page.onLoad({ __param_id__: String(PageParamStore.setPageParam({ pagetype: 'modify', data })) })
  edit(page)
  void page.save()
  await new Promise(resolve => setTimeout(resolve))
  page.onUnload()
  return said.mock.lastCall?.[0] ?? modify.mock.lastCall![0].data
}

test.each<[string, object, (page: StuffEditor) => void, unknown]>([
  ['an operator keeps the password', operator, () => {}, expect.not.objectContaining({ pwd: expect.anything() })],
  ['or gets another one', operator, page => page.values.pwd = 'x1', expect.objectContaining({ username: 'wangli', pwd: 'x1', scope_bill_creator: 1 })],
  ['nor does a save empty one that the list did not tell of', { ...operator, opid: '' }, () => {}, expect.not.objectContaining({ pwd: expect.anything() })],
  ['nobody gets a login without a password', clerk, (page) => {
    page.toggleOperator(true)
    page.values.username = 'wangli'
  }, '请输入登录密码'],
  ['who is no operator any more keeps no powers', operator, page => page.toggleOperator(false),
    expect.objectContaining({ username: '', pwd: '', roles: '', rolename: '', scope_bill_creator: 0 })],
  ['an identity number of 16 digits', clerk, page => page.values.idcard = '3302031990010112', '身份证号码格式不正确，请检查！'],
  ['one that ends in x', clerk, page => page.values.idcard = '33020319900101123x', expect.objectContaining({ code: 'Z004', gendername: '女' })],
])('%s', async (_, data, edit, outcome) => {
  expect(await saved(data, edit)).toEqual(outcome)
})

test('deleting and restoring leave the password alone', async () => {
  const setenable = vi.spyOn(baseinfoService, 'setenable').mockRejectedValue(new ApiResult('error'))
  const page = new StuffEditor()
  page.onLoad({ __param_id__: String(PageParamStore.setPageParam({ pagetype: 'modify', data: operator })) })
  for (const flag of [1, 0] as const) {
    await page.setEnable(flag)
    expect(setenable.mock.lastCall![0]).toMatchObject({ data: { cid: 4, username: 'wangli', pwd: undefined, flag }, isparent: false })
  }
})
