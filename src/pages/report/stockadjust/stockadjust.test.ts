/*
 * Checks what the stock form sends when the stock has moved since the opener's list was loaded,
 * when a save got no answer and when a figure was left untouched. The tests write to the page's
 * values as an operator would, click, and read the saves that reached the fake service.
 */
import { expect, test, vi } from 'vitest'
import { openedPage } from '@/core/openedPage'
import { feedback } from '@/platform/feedback'
import { NoAnswer } from '@/services/ApiResult'
import { fakeService } from '@/services/fakeService'
import { StockAdjust } from './stockadjust'

/** The page, opened from a row with 41 pieces unless told otherwise. The service has the given stock by now. */
function opened(realqty: number, row = {}) {
  // The key of the stock is made of gid 7, deal1id 3, 0 for the absent deal2id, and uid 1. A test
  // can swap an answer later, since the object is handed back.
  const answers: Record<string, unknown> = { getqtylistbygoods: { '7_3_0_1': { realqty } }, stockcheckwithsinglegood: { msg: '库存调整成功' } }
  const calls = fakeService(answers)
  const page = openedPage(StockAdjust, { gid: 7, uid: 1, deal1id: 3, soutid: 2, realqty: 41, costprice: 3, ...row })
  // Starts the watch on the cost price, so a price set after this counts as typed.
  page.onReady()
  return { page, answers, sent: () => calls.filter(({ name }) => name === 'stockcheckwithsinglegood').map(({ data }) => data) }
}

test('sends what was counted together with the stock of this moment, and asks before it sends that again', async () => {
  const { page, answers, sent } = opened(31)
  // '4 0' is no number and '-3' is below zero; both are refused before a save. The quantity '40'
  // of the second round stays for the saves below.
  for (const wrong of [{ realqty: '4 0' }, { realqty: '40', costprice: '-3' }]) {
    Object.assign(page.values, wrong)
    await page.onClick()
    expect(sent()).toEqual([])
  }
  page.values.costprice = '3.10'
  answers.stockcheckwithsinglegood = new NoAnswer()
  await page.onClick()
  // The old stock is sent as 31, the server's figure, not the opener's 41. The typed 40 stands
  // although the stock moved.
  expect(sent()).toMatchObject([{ realqty: '40', paperqty: 31, sid: 2, costprice: '3.10' }])
  // Not awaited yet: the click stays open until the dialog is answered.
  const again = page.onClick()
  await vi.waitFor(() => expect(feedback.dialogs[0]?.content).toContain('调整可能已经保存'))
  feedback.dialogs[0]!.answer('cancel')
  await again
  expect(sent()).toHaveLength(1)
})

test('a quantity that nobody typed is brought up to date and shown before it is sent', async () => {
  const { page, sent } = opened(31)
  await page.onClick()
  expect(sent()).toEqual([])
  expect(page.values.realqty).toBe(31)
  // The page put in 31 itself, which must not count as the operator's change.
  expect(page.dataChanged).toBe(false)
  await page.onClick()
  expect(sent()).toMatchObject([{ realqty: 31, paperqty: 31 }])
})

// The stock 0.125 shows as 0.13. A typed '0.13' is a text, so it differs from the shown number and
// is stored as typed.
test.each([
  [{ realqty: '40' }, { realqty: '40', costprice: 0.0338 }],
  [{ realqty: '0.13' }, { realqty: '0.13', costprice: 0.0338 }],
  [{ costprice: '0.04' }, { realqty: 0.125, costprice: '0.04' }],
])('a figure that nobody typed keeps the decimals that the form doesn\'t show: typed %j', async (typed, stored) => {
  const { page, sent } = opened(0.125, { realqty: 0.125, costprice: 0.0338 })
  expect(page.values).toMatchObject({ realqty: 0.13, costprice: '0.03' })
  Object.assign(page.values, typed)
  await page.onClick()
  expect(sent()).toMatchObject([{ paperqty: 0.125, ...stored }])
  // The same figure as shown, but typed.
  for (const costprice of ['', '0.03']) page.values.costprice = costprice
  // The price went through an empty text first, since writing '0.03' over the same '0.03' is no
  // change and wouldn't trigger the watch.
  await page.onClick()
  expect(sent()[1]).toMatchObject({ costprice: '0.03' })
})
