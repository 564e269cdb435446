import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { config } from '@/core/config'
import { feedback } from '@/platform/feedback'
import { NoAnswer } from '@/services/ApiResult'
import request from '@/services/request'
import { CustomerSelector } from './customerselector'
import { SupplierSelector } from './supplierselector'

const answers: Record<string, unknown> = {}
const answer = (method: string) => answers[method.split('.').at(-1)!]
const post = vi.fn(async (method: string, _data: object) => ({ type: 'normal' as const, reqid: '', msg: '', data: await answer(method) }))
const sent = (verb: string) => post.mock.calls.filter(([method]) => method.endsWith(`.${verb}`)).map(([, data]) => structuredClone(data))

beforeEach(() => {
  vi.spyOn(request, 'post').mockImplementation(post as never)
  vi.spyOn(config, 'getCurentUser').mockReturnValue({ CID: 3, CFullName: '陈志强' })
  Object.assign(answers, { getnewcode: { code: 'K009' }, add: {}, search: { datasource: [], rowcount: 0 } })
})
afterEach(() => {
  vi.restoreAllMocks()
  post.mockClear()
})

const contactorlist = [{ name: '王', mobile: '138', address: '', usetype: 1 }]

it.each([
  [CustomerSelector, ['请录入客户名称!', '请录入客户编号!', '请选择客户级别!'], 'customer', {
    code: 'K1', fullname: '老王五金', dealertypeid: 2, tfullname: '批发客户', groupid: 1, parentid: 7, contactorlist, defaultclerk: 3, cfullname: '陈志强',
  }],
  [SupplierSelector, ['请录入供应商名称!', '请录入供应商编号!'], 'supplier', {
    code: 'K1', fullname: '老王五金', groupid: 2, parentid: 7, contactorlist,
  }],
])('%o tells what is missing, then stores the dealer in the open folder, once', async (Selector, missing, bastype, data) => {
  const page = new Selector()
  const said = vi.spyOn(page, 'showMessage')
  page.onItemClick({ did: 7, fullname: '批发客户', isparent: 1 })
  const { quick } = page
  const typed = { fullname: '老王五金', code: 'K1', dealertypeid: 2 }
  for (const [field, value] of Object.entries(typed)) {
    await page.onAddConfirm()
    Object.assign(quick, { [field]: value })
  }
  expect(said.mock.calls.flat().slice(0, missing.length)).toEqual(missing)

  post.mockClear()
  Object.assign(quick, { tfullname: '批发客户', contactor: { name: '王', mobile: '138', address: '' } })
  await Promise.all([page.onAddConfirm(), page.onAddConfirm()])
  expect(sent('add')).toEqual([{ bastype, isparent: false, data }])
})

it('searches for the dealer just added where the rows do not show it', async () => {
  const page = new SupplierSelector()
  answers.search = { datasource: [{ did: 1, fullname: '别家' }], rowcount: 900 }
  Object.assign(page.quick, { fullname: '老王五金', code: 'G1' })
  await page.onAddConfirm()
  await vi.waitFor(() => expect(sent('search')).toMatchObject([
    { conditionparam: { searchkey: '' } }, { conditionparam: { searchkey: '老王五金' } },
  ]))
  await new Promise(resolve => setTimeout(resolve))
  expect(sent('search')).toHaveLength(2)
})

it('shows what may have been stored without an answer, and asks before the same name is added anew', async () => {
  let page = new SupplierSelector()
  const add = async (fullname: string) => {
    page.showQuickAdd()
    await vi.waitFor(() => expect(page.quick.code).toBe('K009'))
    page.quick.fullname = fullname
    return page.onAddConfirm()
  }
  vi.spyOn(request, 'store').mockRejectedValueOnce(new NoAnswer())
  await add('老王五金')
  await vi.waitFor(() => expect(sent('search')).toMatchObject([
    { conditionparam: { searchkey: '' } }, { conditionparam: { searchkey: '老王五金' } },
  ]))

  page = new SupplierSelector()
  await add('别家')
  expect(sent('add')).toHaveLength(1)
  const again = add('老王五金')
  await vi.waitFor(() => expect(feedback.dialogs[0]?.content).toContain('可能已经保存'))
  feedback.dialogs[0]!.answer('cancel')
  await again
  expect(sent('add')).toHaveLength(1)
})

it('gives a code asked for earlier to nobody', async () => {
  const page = new SupplierSelector()
  let late!: (data: object) => void
  answers.getnewcode = new Promise(resolve => late = resolve)
  page.showQuickAdd()
  answers.getnewcode = { code: 'G002' }
  page.showQuickAdd()
  await vi.waitFor(() => expect(page.quick.code).toBe('G002'))
  late({ code: 'G001' })
  await new Promise(resolve => setTimeout(resolve))
  expect(page.quick).toMatchObject({ code: 'G002', awaitsCode: false })
})
