/*
 * Drives a minimal sale or return page against a fake service and checks what is sent, what the
 * operator is asked and what the page holds afterwards. `answers` decides how each request ends,
 * `calls` records the requests, and `loaded` shapes the bill that a load returns. A test sets
 * these before the action that reads them, then lets the pending steps run with `settled` or
 * `vi.waitFor`. Most of the rules concern a bill being stored twice, lost, or dated wrongly.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { newHeader } from '@/core/bills/BillHeader'
import { BillStatus } from '@/core/bills/BillStatus'
import { BillType } from '@/core/bills/BillType'
import { config } from '@/core/config'
import { date } from '@/core/formatter'
import { openedPage } from '@/core/openedPage'
import { feedback } from '@/platform/feedback'
import { ApiResult, NoAnswer } from '@/services/ApiResult'
import { type Call, fakeService, settled } from '@/services/fakeService'
import { Request } from '@/services/request'
import { BillBase } from './BillBase'

/**
 * The header is that of a sale even if the page has another type. `more` comes last and so can
 * replace the id, too.
 */
const stored = (billid: number, more = {}) =>
  ({ billtype: BillType.Sale, header: { ...newHeader(BillType.Sale), billid, ...more }, body0: { datasource: [] } })

class Bill extends BillBase {
  constructor(billtype: BillType = BillType.Sale) {
    super(billtype)
  }

  onListInsert() {}
}

/**
 * `openedPage` takes a class, so the type is bound in a subclass made for this call. An undefined
 * `billtype` falls back to the sale of `Bill`.
 */
const opened = (params: object = {}, billtype?: BillType) =>
  openedPage(class extends Bill { constructor() { super(billtype) } }, params)

let calls: Call[]
/** What the service answers to each method. A method without an answer stays open. */
let answers: Record<string, unknown>
/** What the header of a loaded bill holds besides the usual. */
let loaded: object

const called = (method: string) => calls.filter(({ name }) => name === method)

beforeEach(() => {
  // The dialogs are shared by all tests, so a question left open by one would be the first dialog
  // of the next.
  feedback.dialogs.splice(0)
  loaded = {}
  answers = { save: { billid: 7 }, submit: { billid: 7 } }
  // A key in `answers` counts even if its value is undefined: that is how a test holds a load open
  // instead of getting the stored bill. The variables are read at each request, so answers may
  // change in the middle of a test.
  calls = fakeService(({ name, data }) => name in answers ? answers[name] : name === 'getfulldata' ? stored(data.billid, loaded) : undefined)
})

test('a new bill that was left open overnight takes the day of its first input', () => {
  // Only `Date` is faked, since the real timers are still needed for pending work to go on.
  vi.useFakeTimers({ now: new Date(2026, 11, 31, 21), toFake: ['Date'] })
  const [seen, unseen, begun, copied, dated, confirmed] = [opened(), opened(), opened(), opened({ billid: 3 }), opened(), opened()]
  const choose = (page: Bill, day: string) => page.onPickerDateChange(day, page.header, 'billdate', (date, old) => page.onDateChanged(date, old))
  // Choosing the date that the bill already has changes nothing in it, but clears `today`, which
  // pins the date.
  choose(confirmed, '2026-12-31')
  copied.loadDataSuccess(stored(3, { billdate: '2026-12-31' }))
  begun.onRemarkInput('急')
  vi.setSystemTime(new Date(2027, 0, 1, 8))
  // `seen` is told of the new day, while `unseen` learns of it only through its first input.
  seen.onNewDay()
  expect(seen.header.billdate).toBe('2027-01-01')
  choose(dated, '2026-12-30')
  const pages = [seen, unseen, begun, copied, dated, confirmed]
  for (const page of pages) page.onRemarkInput('')
  // The first two follow the new day. `begun` was changed before midnight, `copied` has an id, and
  // `dated` and `confirmed` had their dates chosen, so these four stay as they were.
  expect(pages.map(({ header }) => header.billdate)).toEqual(['2027-01-01', '2027-01-01', '2026-12-31', '2026-12-31', '2026-12-30', '2026-12-31'])
  vi.useRealTimers()
})

test.each([
  ['whose answer was lost', () => new NoAnswer(), '2026-12-31'],
  ['that is on its way at midnight', () => undefined, '2026-12-31'],
  ['that was refused', () => new ApiResult('error', '库存不足'), '2027-01-01'],
])('an unchanged return %s has the right date on the next day', async (_, answer, day) => {
  vi.useFakeTimers({ now: new Date(2026, 11, 31, 21), toFake: ['Date'] })
  // Undefined leaves the request open over midnight. The other two cases are answered before the
  // day changes.
  answers.save = answer()
  // The prepared date equals the day on which the page was opened, so it may still move on if
  // nothing else holds it.
  const page = opened({ isReturnByBill: true, header: { ...newHeader(BillType.SaleReturn), billdate: '2026-12-31' }, list: [] }, BillType.SaleReturn)
  const saving = page.save('draft')
  await settled()
  vi.setSystemTime(new Date(2027, 0, 1, 8))
  page.onNewDay()
  // This ends the save that was left open. The server may hold that bill under the old date, so
  // the input below must not move it.
  await called('save')[0]!.fail(new NoAnswer())
  await saving
  page.onRemarkInput('急')
  // Only the refused return is certain not to be stored, so it alone takes the new day.
  expect(page.header.billdate).toBe(day)
  vi.useRealTimers()
})

test('a bill is stored once, whatever is tapped while it is being sent or loaded again', async () => {
  answers = { save: undefined, getfulldata: undefined }
  const page = opened()
  void page.save('draft')
  // This tap and the next are dropped, not queued, because the first save is still running.
  void page.save('draft')
  void page.save('submit')
  await settled()
  await called('save')[0]!.answer({ billid: 7 })
  // The save is answered, but the bill is being loaded again and `getfulldata` is still open, so
  // this tap sends nothing either.
  void page.save('submit')
  expect(page.header.billid).toBe(7)

  await called('getfulldata')[0]!.fail()
  // After the failed load the page doesn't hold the bill as the server has it, and refuses to send
  // until a load succeeds.
  void page.save('submit')
  await settled()
  expect([called('save').length, called('submit').length]).toEqual([1, 0])

  // Without a `getfulldata` key the load gets the stored bill again, under the id it asks for.
  answers = { submit: { billid: 7 } }
  await page.reloadRecord()
  await page.save('submit')
  expect(called('submit')[0]!.data.header.billid).toBe(7)
})

test('a bill that could not be loaded is never stored', async () => {
  answers.getfulldata = new ApiResult('error')
  const page = opened({ billid: 3 })
  await settled()
  // The header still holds the defaults of a new bill, which must not be sent in place of bill 3.
  await page.save('draft')
  expect(called('save')).toEqual([])
})

test('after a lost answer the operator is asked before a new bill is sent again', async () => {
  answers.save = new NoAnswer()
  const page = opened()
  await page.save('draft')
  expect(page.mayBeStored).toBe(true)
  answers.save = { billid: 7 }
  // Cancelling comes first: the count of one save in the second round shows that it sent nothing
  // and that the question is asked again.
  for (const answer of ['cancel', 'confirm'] as const) {
    const again = page.save('draft')
    await vi.waitFor(() => expect(feedback.dialogs[0]?.content).toContain('可能已经保存'))
    expect(called('save')).toHaveLength(1)
    // The history opens above the bill, which keeps what was typed.
    const openView = vi.spyOn(page, 'openView').mockReturnValue()
    page.openHistory()
    const today = date(new Date(), 'yyyy-MM-dd')
    expect(openView).toHaveBeenCalledWith('saleorderhistory', { status: '-1', begindate: today, enddate: today })
    feedback.dialogs[0]!.answer(answer)
    await again
  }
  expect(called('save')).toHaveLength(2)
  expect(page.mayBeStored).toBe(false)

  answers.copybill = { billid: 8 }
  vi.spyOn(page, 'replaceView').mockResolvedValue()
  await settled()
  // The confirmed save was answered with an id, so the doubt is over and the copy is made without
  // a question.
  await page.copybill()
  expect(called('copybill')).toHaveLength(1)
})

test.each(['save', 'copybill'])('the operator is asked before a %s is repeated whose answer named no bill', async (method) => {
  // An answer of null is no failure, but gives no id to go on with, so it is treated like a lost
  // answer.
  answers[method] = null
  const page = opened()
  const act = () => method === 'save' ? page.save('draft') : page.copybill()
  await act()
  expect(feedback.notice.text).toContain('可能已经保存')
  void act()
  await vi.waitFor(() => expect(feedback.dialogs[0]?.content).toContain('可能已经保存'))
  expect(called(method)).toHaveLength(1)
  feedback.dialogs[0]!.answer('cancel')
})

test.each([BillStatus.Draft, BillStatus.Post])('a bill of status %i is not posted again unasked, and takes the id of the answer', async (status) => {
  loaded = { status }
  answers.post = new NoAnswer()
  const page = opened({ billid: 9 }, BillType.SaleReturn)
  await settled()
  await page.save('post')
  // The id differs from the 9 that was opened: the page must take 31 from the answer and load that
  // bill, not its own old id.
  answers.post = { billid: 31 }
  const again = page.save('post')
  await vi.waitFor(() => expect(feedback.dialogs[0]?.content).toContain('可能已经保存'))
  expect(called('post')).toHaveLength(1)
  feedback.dialogs[0]!.answer('confirm')
  await again
  expect([page.header.billid, called('getfulldata').at(-1)!.data.billid]).toEqual([31, 31])
  expect(page.mayBeStored).toBe(false)
})

test('the question whether to leave while the bill is being stored ends once it is stored', async () => {
  answers.save = undefined
  const page = opened()
  page.onRemarkInput('改')
  void page.save('draft')
  void page.onBackClick()
  expect(feedback.dialogs).toMatchObject([{ title: '正在保存，确定退出吗?' }])
  await settled()
  await called('save')[0]!.answer({ billid: 7 })
  // Nobody answered the question. It was closed by the save, which left nothing to lose.
  expect(feedback.dialogs).toEqual([])
  expect(page.header.billid).toBe(7)
})

test('the page below learns of a bill that was stored after it was left', async () => {
  answers.save = undefined
  const page = opened()
  const finish = vi.spyOn(page, 'finish').mockReturnValue()
  void page.save('draft')
  await settled()
  // The page is left while the request is open. `onAfterSave` then finishes with `reload` instead
  // of loading the bill again.
  page.onUnload()
  await called('save')[0]!.answer({ billid: 7 })
  expect(finish).toHaveBeenCalledExactlyOnceWith({ reload: true })
})

test('the question whether to leave while the bill is being stored gives way to a refusal', async () => {
  answers.save = undefined
  const page = opened()
  // Resolving to false ends the save without a message and without sending again.
  page.onHandleError = () => page.showConfirm('单价为0，是否继续', '').then(() => false)
  page.onRemarkInput('改')
  const saving = page.save('draft')
  const leave = vi.spyOn(page, 'finish').mockReturnValue()
  void page.onBackClick()
  await settled()
  await called('save')[0]!.fail(new ApiResult('zeroprice_error'))
  expect(feedback.dialogs).toMatchObject([{ title: '单价为0，是否继续' }])
  feedback.dialogs[0]!.answer('confirm')
  await saving
  // The confirmation reached the question about the price. Had the one about leaving still been
  // open, it could have closed the page.
  expect([feedback.dialogs, leave.mock.calls]).toEqual([[], []])
})

test('fields that a stored bill leaves open don\'t take the defaults of a new bill', async () => {
  // These would be the defaults for `cid` and `cfullname`, so a wrongly filled field would show 5
  // and 小张.
  config.setCurentUser({ userinfo: { CID: 5, CFullName: '小张' } })
  answers.getfulldata = { header: { billid: 3, billdate: null, cid: null, cfullname: '' }, body0: null }
  const page = opened({ billid: 3 })
  await settled()
  expect(page.list).toEqual([])
  // A null or empty field stays as it came, while `remark`, absent from the reply, is filled in.
  expect(page.getDataForSave().header).toMatchObject({ cid: null, cfullname: '', remark: '' })
  expect(page.header.billdate).toBeUndefined()
})

test('a prepared return that comes without a date has that of today', () => {
  // With id 0 the missing date is filled in, unlike that of the loaded bill 3 in the test before.
  const page = opened({ isReturnByBill: true, header: { billid: 0, isreturn: 1 } })
  expect(page.header.billdate).toBe(date(new Date(), 'yyyy-MM-dd'))
})

test('a bill whose refusal the operator overrules is sent again within the same action', async () => {
  class Daring extends Bill {
    override async onHandleError({ type }: ApiResult) {
      if (type !== 'zeroprice_error') return
      // The header is copied for each sending, so the first request keeps undefined and only the
      // second carries the 1.
      this.header.zeropricecontinue = 1
      answers.submit = { billid: 7 }
      return true
    }
  }
  answers.submit = new ApiResult('zeroprice_error', 'no price')
  const page = openedPage(Daring)
  await page.save('submit')
  expect(called('submit').map(({ data }) => data.header.zeropricecontinue)).toEqual([undefined, 1])
  await settled()

  answers.submit = new ApiResult('negative_stock_error', '库存不足')
  await page.save('submit')
  // Two requests came from the overruled refusal and one from this save: `onHandleError` returned
  // undefined, so nothing was repeated and the server's message is shown.
  expect(called('submit')).toHaveLength(3)
  expect(feedback.notice.text).toBe('库存不足')
})

test('a bill is stored once its attachments are uploaded, and not if an upload fails', async () => {
  let finishUpload!: (replies: { url: string }[]) => void
  const upload = vi.spyOn(Request, 'uploader').mockReturnValueOnce(new Promise(resolve => finishUpload = resolve))
  const page = opened()
  page.attachments.onChooseAttachment([{ tempPath: 'a', md5: '1' }])
  const saving = page.save('draft')
  await settled()
  expect(called('save')).toEqual([])
  finishUpload([{ url: '/a.jpg' }])
  await saving
  expect(called('save')[0]!.data.header.attachment).toBe('[{"url":"/a.jpg","md5":"1"}]')

  // The flag is reset so that only the removal of the attachment can set it.
  page.setDataChanged(false)
  page.attachments.onDelectAttachment(page.header.attachmentList![0]!)
  expect(page).toMatchObject({ dataChanged: true, header: { attachmentList: [] } })

  upload.mockRejectedValueOnce(new NoAnswer())
  page.attachments.onChooseAttachment([{ tempPath: 'b', md5: '2' }])
  await page.save('draft')
  expect(called('save')).toHaveLength(1)
  expect(feedback.notice.text).toBe('附件上传失败')
})

test.each([
  '',
  '[{"url":"/a.jpg"}]',
  '<files/>',
  '{"url":"/a.jpg"}',
])('the attachments %j are sent back as they came', async (attachment) => {
  // The list in the reply is replaced by one read from `attachment`, so 'echo' must not reach the
  // text that is sent.
  loaded = { attachment, attachmentList: [{ url: 'echo' }], unknown: 'kept' }
  const page = opened({ billid: 3 })
  await settled()
  await page.save('draft')
  expect(called('save')[0]!.data.header).toMatchObject({ attachment, unknown: 'kept' })
})

test.each([
  [BillType.Sale, 'submit', 'submit', 'modifybill'],
  [BillType.SaleReturn, 'post', 'post', 'post'],
  [BillType.Transfer, 'post', 'post', 'modifybilltf'],
] as const)('bill type %i, %s: a draft is sent by "%s", a posted bill by "%s"', async (billtype, action, draftMethod, postedMethod) => {
  // The sending stays unanswered, so no reload follows it and `calls` holds exactly one request.
  answers = {}
  for (const [method, status] of [[draftMethod, BillStatus.Draft], [postedMethod, BillStatus.Post]] as const) {
    loaded = { status }
    const page = opened({ billid: 9 }, billtype)
    await settled()
    calls.splice(0)
    void page.save(action)
    await settled()
    expect(calls).toMatchObject([{ name: method, data: { header: { status } } }])
  }
})

test.each([
  [BillType.Sale, BillStatus.Draft, 'deletebill'],
  [BillType.Sale, BillStatus.Post, 'canclebill'],
  [BillType.Cost, BillStatus.Post, 'deletebilltf'],
])('bill type %i of status %i is deleted by "%s" once the operator agrees', async (billtype, status, method) => {
  loaded = { status }
  answers[method] = null
  const page = opened({ billid: 9 }, billtype)
  const finish = vi.spyOn(page, 'finish').mockReturnValue()
  await settled()
  calls.splice(0)
  for (const answer of ['cancel', 'confirm'] as const) {
    // In the second round this proves that cancelling deleted nothing.
    expect(calls).toEqual([])
    const deleting = page.onDeleteBill()
    feedback.dialogs[0]!.answer(answer)
    await deleting
  }
  expect(calls).toMatchObject([{ name: method, data: { billid: 9, billtype } }])
  expect(finish).toHaveBeenCalledExactlyOnceWith({ reload: true })
})

test('a deletion without an answer loads the bill again, to show whether it is deleted', async () => {
  loaded = { status: BillStatus.Post }
  answers.canclebill = new NoAnswer()
  const page = opened({ billid: 9 })
  await settled()
  // Only a load made after this point shows the cancelled status, so the old header can't pass the
  // check.
  loaded = { status: BillStatus.Cancel }
  const deleting = page.onDeleteBill()
  feedback.dialogs[0]!.answer('confirm')
  await deleting
  // The deletion doesn't wait for the reload it starts, so the status may arrive later.
  await vi.waitFor(() => expect(page.header.status).toBe(BillStatus.Cancel))
})

test('a changed bill is copied only if the operator gives up the changes', async () => {
  answers.copybill = { billid: 10 }
  const page = opened({ billid: 9 })
  const replace = vi.spyOn(page, 'replaceView').mockResolvedValue()
  await settled()
  page.onRemarkInput('改')
  for (const answer of ['cancel', 'confirm'] as const) {
    expect(called('copybill')).toEqual([])
    const copying = page.copybill()
    feedback.dialogs[0]!.answer(answer)
    await copying
  }
  expect(called('copybill')).toHaveLength(1)
  // The page is replaced once, by the copy with id 10, and not by the bill 9 that it showed.
  expect(replace).toHaveBeenCalledExactlyOnceWith('saleorderdraft', { billid: 10 })
})
