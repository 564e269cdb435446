/*
 * Drives the customer and supplier selectors against a fake service to pin down how a dealer is
 * added. The `answers` object feeds the fake service and `calls` records what reaches it, so a
 * test changes the first and then reads the second through `sent`. Covered are the required
 * fields, double confirmation, a lost answer and codes that arrive out of order.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { config } from '@/core/config'
import { feedback } from '@/platform/feedback'
import { NoAnswer } from '@/services/ApiResult'
import { type Call, fakeService, settled } from '@/services/fakeService'
import { Request } from '@/services/request'
import { CustomerSelector } from './customerselector'
import { SupplierSelector } from './supplierselector'

let answers: Record<string, unknown>
let calls: Call[]
const sent = (name: string) => calls.filter(call => call.name === name).map(({ data }) => data)

beforeEach(() => {
  // Tests change these answers after the service is set up, and later calls follow the change.
  answers = { getnewcode: { code: 'K009' }, add: {}, search: { datasource: [], rowcount: 0 } }
  calls = fakeService(answers)
  vi.spyOn(config, 'getCurentUser').mockReturnValue({ CID: 3, CFullName: '陈志强' })
})

const contactorlist = [{ name: '王', mobile: '138', address: '', usetype: 1 }]

it.each([
  [CustomerSelector, ['请录入客户名称!', '请录入客户编号!', '请选择客户级别!'], 'customer', {
    code: 'K1', fullname: '老王五金', dealertypeid: 2, tfullname: '批发客户', groupid: 1, parentid: 7, contactorlist, defaultclerk: 3, cfullname: '陈志强',
  }],
  [SupplierSelector, ['请录入供应商名称!', '请录入供应商编号!'], 'supplier', {
    code: 'K1', fullname: '老王五金', groupid: 2, parentid: 7, contactorlist,
  }],
])('%o says which required field is empty, then stores the dealer in the open category, once', async (Selector, missing, bastype, data) => {
  const page = new Selector()
  const said = vi.spyOn(page, 'showMessage')
  page.onItemClick({ did: 7, fullname: '批发客户', isparent: 1 })
  const { quick } = page
  const typed = { fullname: '老王五金', code: 'K1', dealertypeid: 2 }
  // Each pass confirms before it fills its field, so the messages come in the order name, code,
  // level. A supplier is already complete on the third pass and is stored there, hence the `slice`
  // below.
  for (const [field, value] of Object.entries(typed)) {
    await page.onAddConfirm()
    Object.assign(quick, { [field]: value })
  }
  expect(said.mock.calls.flat().slice(0, missing.length)).toEqual(missing)

  // Emptied in place, because the fake service goes on adding to this same array. It drops the add
  // that the loop already sent for a supplier.
  calls.length = 0
  Object.assign(quick, { tfullname: '批发客户', contactor: { name: '王', mobile: '138', address: '' } })
  // The second confirm starts while the first is still being stored, and only one add may result.
  await Promise.all([page.onAddConfirm(), page.onAddConfirm()])
  expect(sent('add')).toEqual([{ bastype, isparent: false, data }])
})

it('searches for the dealer just added if the list does not show it', async () => {
  const page = new SupplierSelector()
  // The reply lacks the new dealer, so a second search by its name has to follow the plain one.
  answers.search = { datasource: [{ did: 1, fullname: '别家' }], rowcount: 900 }
  Object.assign(page.quick, { fullname: '老王五金', code: 'G1' })
  await page.onAddConfirm()
  await settled()
  expect(sent('search')).toMatchObject([
    { conditionparam: { searchkey: '' } }, { conditionparam: { searchkey: '老王五金' } },
  ])
})

it('searches for a dealer that may have been stored without an answer, and asks before the same name is added again', async () => {
  let page = new SupplierSelector()
  const add = async (fullname: string) => {
    page.showQuickAdd()
    await settled()
    expect(page.quick.code).toBe('K009')
    page.quick.fullname = fullname
    return page.onAddConfirm()
  }
  // This store is rejected before it reaches the fake service, so the single add counted further
  // down is 别家.
  vi.spyOn(Request, 'store').mockRejectedValueOnce(new NoAnswer())
  await add('老王五金')
  await settled()
  expect(sent('search')).toMatchObject([
    { conditionparam: { searchkey: '' } }, { conditionparam: { searchkey: '老王五金' } },
  ])

  // A new page still asks about 老王五金, so the unanswered name outlives the page that sent it.
  page = new SupplierSelector()
  await add('别家')
  expect(sent('add')).toHaveLength(1)
  // Not awaited yet: the add waits for the dialog, which is answered two lines below.
  const again = add('老王五金')
  await vi.waitFor(() => expect(feedback.dialogs[0]?.content).toContain('可能已经保存'))
  feedback.dialogs[0]!.answer('cancel')
  await again
  expect(sent('add')).toHaveLength(1)
})

it('ignores a proposed code that comes after a newer one', async () => {
  const page = new SupplierSelector()
  // Without a prepared answer both calls stay open, and the test can answer them in reverse. Each
  // `showQuickAdd` makes a new `quick`, so G001 belongs to fields that were already replaced.
  delete answers.getnewcode
  page.showQuickAdd()
  page.showQuickAdd()
  await calls[1]!.answer({ code: 'G002' })
  await calls[0]!.answer({ code: 'G001' })
  expect(page.quick).toMatchObject({ code: 'G002', awaitsCode: false })
})
