/*
 * Checks partial deliveries and receipts against a fake service. Each test sets the answers, opens
 * the page, waits until the lines have arrived, and then ticks, types or posts like a user. The
 * tests cover what survives a refusal, when the bill date moves on, and which amounts are sent.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { newHeader } from '@/core/bills/BillHeader'
import { BillType } from '@/core/bills/BillType'
import { openedPage } from '@/core/openedPage'
import { feedback } from '@/platform/feedback'
import { ApiResult, NoAnswer } from '@/services/ApiResult'
import { type Call, fakeService, settled } from '@/services/fakeService'
import { DeliverGoods } from './deliverygoods'

/** What the service answers next to each method. */
let answers: Record<string, unknown>
let calls: Call[]

beforeEach(() => {
  answers = {}
  // The answer is looked up at each call, so a test can replace it between two requests.
  calls = fakeService(({ name }) => answers[name])
})

test('after a refusal the open quantities are fetched again, and ticks and typed quantities stay', async () => {
  const header = newHeader(BillType.Delivery)
  const line = { frombilldetailid: 1, mqty: 3, canpostedoutqty: 3, realqty: 9 }
  answers.createbizbill = { header, body0: { datasource: [line, { ...line, frombilldetailid: 2 }] } }
  answers.post = new ApiResult('error', '发货数量超过原单数量')
  const page = openedPage(DeliverGoods, { billid: 7, billtype: BillType.Sale })
  await settled()
  page.onInputQtyChange(page.list[0]!, 2)
  // The second line is absent from the new answer. Its open quantity becomes 0, while it keeps its
  // realqty of 9.
  answers.createbizbill = { header, body0: { datasource: [{ ...line, mqty: 1, canpostedoutqty: 1, realqty: 7 }] } }
  await page.onOkClick()
  expect(feedback.notice.text).toBe('发货数量超过原单数量')
  expect(page.list).toMatchObject([{ mqty: 2, canpostedoutqty: 1, realqty: 7, _checked: true }, { mqty: 3, canpostedoutqty: 0, realqty: 9 }])
})

test('a delivery that was left without any input overnight is one of the new day, unless it may be stored', async () => {
  // Only Date is faked, so real timers keep running while the test waits for the pages.
  vi.useFakeTimers({ now: new Date(2026, 11, 31, 21), toFake: ['Date'] })
  answers.createbizbill = { header: { ...newHeader(BillType.Delivery), billdate: '2026-12-31' }, body0: { datasource: [{ mqty: 1, canpostedoutqty: 1 }, { mqty: 1 }] } }
  answers.post = new NoAnswer()
  const open = () => openedPage(DeliverGoods, { billid: 7, billtype: BillType.Sale })
  const pages = [open(), open(), open()] as const
  await settled()
  // Unticking counts as input, so this page keeps its date. The third page keeps it because its
  // post got no answer and may have been stored.
  pages[1].onItemCheckedChange(pages[1].list[1]!, false)
  await pages[2].onOkClick()
  vi.setSystemTime(new Date(2027, 0, 1, 8))
  for (const page of pages) page.onNewDay()
  expect(pages.map(({ header }) => header.billdate)).toEqual(['2027-01-01', '2026-12-31', '2026-12-31'])
  vi.useRealTimers()
})

test('the ticked lines are posted with their own totals, and not sent again without asking', async () => {
  // An order of 30 and 10, less a discount of 4.
  const lines = [{ mqty: 3, mprice: 10, canpostedinqty: 3, taxedmoney: 27, cutofftaxedmoney: 3 }, { mqty: 1, mprice: 10, canpostedinqty: 1, taxedmoney: 9, cutofftaxedmoney: 1 }]
  const header = { ...newHeader(BillType.GoodsReceipt), cutofftaxedmoney: 4 }
  answers.createbizbill = { header, body0: { datasource: lines } }
  answers.post = new NoAnswer()
  const page = openedPage(DeliverGoods, { billid: 7, billtype: BillType.Purchase })
  await settled()

  const [first, second] = page.list
  // Typing a quantity drops the line's share of the discount: 2 × 10 = 20, not 18.
  page.onInputQtyChange(first!, 2)
  page.onItemCheckedChange(second!, false)
  await page.onOkClick()
  const posted = () => calls.filter(({ name }) => name === 'post')
  // The header's discount is summed from the ticked lines. The first line lost its share of 3 and
  // the second, with 1, is unticked, so 0 is sent instead of 4.
  expect(posted()).toMatchObject([{ data: {
    billtype: BillType.GoodsReceipt,
    header: { inqty: 2, billmoney: 20, cutofftaxedmoney: 0 },
    body0: { datasource: [{ mqty: 2, taxedmoney: 20 }] },
  } }])

  answers.post = { billid: 8 }
  // Not awaited yet, because the call stays pending until the question below is answered.
  const again = page.onOkClick()
  await vi.waitFor(() => expect(feedback.dialogs[0]?.content).toContain('可能已经保存'))
  expect(posted()).toHaveLength(1)
  feedback.dialogs[0]!.answer('confirm')
  await again
  expect(posted()).toHaveLength(2)
})
