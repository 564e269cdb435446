import { beforeEach, expect, test, vi } from 'vitest'
import type { BillDocument } from '@/core/bills/BillDocument'
import { newHeader } from '@/core/bills/BillHeader'
import { BillType } from '@/core/bills/BillType'
import { config } from '@/core/config'
import { date } from '@/core/formatter'
import { PageParamStore } from '@/core/PageParamStore'
import { feedback } from '@/platform/feedback'
import { ApiResult, NoAnswer } from '@/services/ApiResult'
import { billService } from '@/services/billService'
import request from '@/services/request'
import { BillBase } from './BillBase'

const reply = <T>(data: T) => ({ type: 'normal' as const, reqid: '', msg: '', data })
const settled = () => new Promise(done => setTimeout(done))
const stored = (billid: number, more = {}) => ({ billtype: BillType.Sale, header: { ...newHeader(BillType.Sale), billid, ...more }, body0: { datasource: [] } })

class Bill extends BillBase {
  constructor(billtype: BillType = BillType.Sale) {
    super(billtype)
  }

  onListInsert() {}
}

function opened(params: object = {}, billtype?: BillType) {
  const page = new Bill(billtype)
  page.onLoad({ __param_id__: String(PageParamStore.setPageParam(params)) })
  return page
}

/** Answers in the test's own time. */
function open<T>() {
  let answer!: { resolve: (value: T) => void, reject: (reason: unknown) => void }
  const promise = new Promise<T>((resolve, reject) => answer = { resolve, reject })
  return { promise, ...answer }
}

const serve = () => ({
  load: vi.spyOn(billService, 'getFullData').mockImplementation(({ billid }) => Promise.resolve(reply(stored(billid)) as never)),
  save: vi.spyOn(billService, 'save').mockResolvedValue(reply({ billid: 7 })),
  submit: vi.spyOn(billService, 'submit').mockResolvedValue(reply({ billid: 7 })),
})
let { load, save, submit } = serve()

beforeEach(() => {
  feedback.dialogs.splice(0)
  ;({ load, save, submit } = serve())
})

test('stores one bill, whatever is tapped while it is on its way or being loaded again', async () => {
  const sending = open<ReturnType<typeof reply<{ billid: number }>>>()
  const loading = open<never>()
  save.mockReturnValue(sending.promise)
  load.mockReturnValue(loading.promise)
  const page = opened()
  void page.save('draft')
  void page.save('draft')
  void page.save('submit')
  sending.resolve(reply({ billid: 7 }))
  await settled()
  void page.save('submit')
  expect(page.header.billid).toBe(7)

  loading.reject(new ApiResult('error'))
  await settled()
  void page.save('submit')
  expect([save, submit].map(call => call.mock.calls.length)).toEqual([1, 0])

  load.mockResolvedValue(reply(stored(7)) as never)
  await page.reloadRecord()
  await page.save('submit')
  expect(submit.mock.calls[0]![0].header.billid).toBe(7)
})

test('a bill that could not be loaded is never stored', async () => {
  load.mockRejectedValue(new ApiResult('error'))
  const page = opened({ billid: 3 })
  await settled()
  await page.save('draft')
  expect(save).not.toHaveBeenCalled()
})

test('asks before it sends a new bill again that nobody answered', async () => {
  save.mockRejectedValueOnce(new NoAnswer())
  const page = opened()
  await page.save('draft')
  expect(page.mayBeStored).toBe(true)
  for (const answer of ['cancel', 'confirm'] as const) {
    const again = page.save('draft')
    await vi.waitFor(() => expect(feedback.dialogs[0]?.content).toContain('可能已经保存'))
    expect(save).toHaveBeenCalledOnce()
    // Whoever looks into the history first finds the bill as it was typed.
    const openView = vi.spyOn(page, 'openView').mockReturnValue()
    page.openHistory()
    const today = date(new Date(), 'yyyy-MM-dd')
    expect(openView).toHaveBeenCalledWith('saleorderhistory', { status: '-1', begindate: today, enddate: today })
    feedback.dialogs[0]!.answer(answer)
    await again
  }
  expect(save).toHaveBeenCalledTimes(2)
  expect(page.mayBeStored).toBe(false)

  const copy = vi.spyOn(billService, 'copyBill').mockResolvedValue(reply({ billid: 8 }))
  vi.spyOn(page, 'replaceView').mockResolvedValue()
  await settled()
  await page.copybill()
  expect(copy).toHaveBeenCalledOnce()
})

test.each(['save', 'copyBill'] as const)('asks before it repeats a %s whose answer names no bill', async (operation) => {
  const call = vi.spyOn(billService, operation).mockResolvedValue(reply(undefined) as never)
  const page = opened()
  const act = () => operation === 'save' ? page.save('draft') : page.copybill()
  await act()
  expect(feedback.notice.text).toContain('可能已经保存')
  void act()
  await vi.waitFor(() => expect(feedback.dialogs[0]?.content).toContain('可能已经保存'))
  expect(call).toHaveBeenCalledOnce()
  feedback.dialogs[0]!.answer('cancel')
})

test.each([10, 20])('a bill of status %i that is posted goes on under the id of the answer, and is not posted again unasked', async (status) => {
  load.mockImplementation(({ billid }) => Promise.resolve(reply(stored(billid, { status })) as never))
  const call = vi.spyOn(billService, 'post').mockRejectedValueOnce(new NoAnswer()).mockResolvedValue(reply({ billid: 31 }))
  const page = opened({ billid: 9 }, BillType.SaleReturn)
  await settled()
  await page.save('post')
  const again = page.save('post')
  await vi.waitFor(() => expect(feedback.dialogs[0]?.content).toContain('可能已经保存'))
  expect(call).toHaveBeenCalledOnce()
  feedback.dialogs[0]!.answer('confirm')
  await again
  expect([page.header.billid, load.mock.lastCall![0].billid]).toEqual([31, 31])
  expect(page.mayBeStored).toBe(false)
})

test('who wants to leave while the bill is being stored learns that it is, and is not asked once it is stored', async () => {
  const sending = open<ReturnType<typeof reply<{ billid: number }>>>()
  save.mockReturnValue(sending.promise)
  const page = opened()
  page.onRemarkInput('改')
  void page.save('draft')
  void page.onBackClick()
  expect(feedback.dialogs).toMatchObject([{ title: '正在保存，确定退出吗?' }])
  sending.resolve(reply({ billid: 7 }))
  await vi.waitFor(() => expect(feedback.dialogs).toEqual([]))
  expect(page.header.billid).toBe(7)
})

test('a refusal takes the place of the question whether to leave while the bill is being stored', async () => {
  const sending = open<never>()
  save.mockReturnValue(sending.promise)
  const page = opened()
  page.onHandleError = () => page.showConfirm('单价为0，是否继续', '').then(() => false)
  page.onRemarkInput('改')
  const saving = page.save('draft')
  const leave = vi.spyOn(page, 'finish').mockReturnValue()
  void page.onBackClick()
  sending.reject(new ApiResult('zeroprice_error'))
  await vi.waitFor(() => expect(feedback.dialogs).toMatchObject([{ title: '单价为0，是否继续' }]))
  feedback.dialogs[0]!.answer('confirm')
  await saving
  expect([feedback.dialogs, leave.mock.calls]).toEqual([[], []])
})

test('what a stored bill leaves open is not filled in by whoever looks at it', async () => {
  config.setCurentUser({ userinfo: { CID: 5, CFullName: '小张' } })
  load.mockResolvedValue(reply({ header: { billid: 3, billdate: null, cid: null, cfullname: '' }, body0: null }) as never)
  const page = opened({ billid: 3 })
  await settled()
  expect(page.list).toEqual([])
  expect(page.getDataForSave().header).toMatchObject({ cid: null, cfullname: '', remark: '' })
  expect(page.header.billdate).toBeUndefined()
})

test('a prepared return without a date is one of today', () => {
  const page = opened({ isReturnByBill: true, header: { billid: 0, isreturn: 1 } })
  expect(page.header.billdate).toBe(date(new Date(), 'yyyy-MM-dd'))
})

test('a refusal that the operator overrules is sent again within the same action', async () => {
  class Daring extends Bill {
    override async onHandleError({ type }: ApiResult) {
      if (type !== 'zeroprice_error') return
      this.header.zeropricecontinue = 1
      return true
    }
  }
  submit.mockRejectedValueOnce(new ApiResult('zeroprice_error', 'no price'))
  const page = new Daring()
  page.onLoad()
  await page.save('submit')
  expect(submit.mock.calls.map(([{ header }]) => header.zeropricecontinue)).toEqual([undefined, 1])
  await settled()

  submit.mockRejectedValueOnce(new ApiResult('negative_stock_error', '库存不足'))
  await page.save('submit')
  expect(submit).toHaveBeenCalledTimes(3)
  expect(feedback.notice.text).toBe('库存不足')
})

test('waits for attachments, and keeps the bill back where one fails', async () => {
  const first = open<{ url: string }[]>()
  const upload = vi.spyOn(request, 'uploader').mockReturnValueOnce(first.promise)
  const page = opened()
  page.attachments.onChooseAttachment([{ tempPath: 'a', md5: '1' }])
  const saving = page.save('draft')
  await settled()
  expect(save).not.toHaveBeenCalled()
  first.resolve([{ url: '/a.jpg' }])
  await saving
  expect(save.mock.calls[0]![0].header.attachment).toBe('[{"url":"/a.jpg","md5":"1"}]')

  page.setDataChanged(false)
  page.attachments.onDelectAttachment(page.header.attachmentList![0]!)
  expect(page).toMatchObject({ dataChanged: true, header: { attachmentList: [] } })

  upload.mockRejectedValueOnce(new NoAnswer())
  page.attachments.onChooseAttachment([{ tempPath: 'b', md5: '2' }])
  await page.save('draft')
  expect(save).toHaveBeenCalledOnce()
  expect(feedback.notice.text).toBe('附件上传失败')
})

test.each([
  ['', ''],
  ['[{"url":"/a.jpg"}]', '[{"url":"/a.jpg"}]'],
  ['<files/>', '<files/>'],
  ['{"url":"/a.jpg"}', '{"url":"/a.jpg"}'],
])('sends the attachments %j back as they came', async (attachment, sent) => {
  load.mockResolvedValue(reply(stored(3, { attachment, attachmentList: [{ url: 'echo' }], unknown: 'kept' })) as never)
  const page = opened({ billid: 3 })
  await settled()
  await page.save('draft')
  expect(save.mock.calls[0]![0].header).toMatchObject({ attachment: sent, unknown: 'kept' })
})

test.each([
  [BillType.Sale, 'submit', 'submit', 'modifyBill'],
  [BillType.SaleReturn, 'post', 'post', 'post'],
  [BillType.Transfer, 'post', 'post', 'modifyBillTf'],
] as const)('bill type %i sends a draft by %s and a posted bill by its own way', async (billtype, action, draftWay, postedWay) => {
  const calls = [draftWay, postedWay].map(name => vi.spyOn(billService, name).mockResolvedValue(reply({ billid: 9 })))
  for (const [index, status] of [10, 20].entries()) {
    load.mockResolvedValue(reply(stored(9, { status })) as never)
    const page = opened({ billid: 9 }, billtype)
    await settled()
    vi.clearAllMocks()
    await page.save(action)
    expect(calls[index]).toHaveBeenCalledOnce()
    expect((calls[index]!.mock.calls[0]![0] as BillDocument).header.status).toBe(status)
  }
})

test.each([
  [BillType.Sale, 10, 'deleteBill'],
  [BillType.Sale, 20, 'cancelBill'],
  [BillType.Cost, 20, 'deleteBillTf'],
] as const)('deletes bill type %i of status %i by %s, once it was confirmed', async (billtype, status, way) => {
  const call = vi.spyOn(billService, way).mockResolvedValue(reply(undefined))
  load.mockResolvedValue(reply(stored(9, { status })) as never)
  const page = opened({ billid: 9 }, billtype)
  const finish = vi.spyOn(page, 'finish').mockReturnValue()
  await settled()
  for (const answer of ['cancel', 'confirm'] as const) {
    const deleting = page.onDeleteBill()
    feedback.dialogs[0]!.answer(answer)
    await deleting
  }
  expect(call).toHaveBeenCalledExactlyOnceWith(9, billtype)
  expect(finish).toHaveBeenCalledExactlyOnceWith({ reload: true })
})

test('a deletion that nobody answered shows how the bill stands', async () => {
  vi.spyOn(billService, 'cancelBill').mockRejectedValue(new NoAnswer())
  load.mockResolvedValueOnce(reply(stored(9, { status: 20 })) as never).mockResolvedValueOnce(reply(stored(9, { status: 19 })) as never)
  const page = opened({ billid: 9 })
  await settled()
  const deleting = page.onDeleteBill()
  feedback.dialogs[0]!.answer('confirm')
  await deleting
  await vi.waitFor(() => expect(page.header.status).toBe(19))
})

test('a changed bill is copied only once the operator gives up what was typed', async () => {
  const copy = vi.spyOn(billService, 'copyBill').mockResolvedValue(reply({ billid: 10 }))
  const page = opened({ billid: 9 })
  const replace = vi.spyOn(page, 'replaceView').mockResolvedValue()
  await settled()
  page.onRemarkInput('改')
  for (const answer of ['cancel', 'confirm'] as const) {
    expect(copy).not.toHaveBeenCalled()
    const copying = page.copybill()
    feedback.dialogs[0]!.answer(answer)
    await copying
  }
  expect(copy).toHaveBeenCalledOnce()
  expect(replace).toHaveBeenCalledExactlyOnceWith('saleorderdraft', { billid: 10 })
})
