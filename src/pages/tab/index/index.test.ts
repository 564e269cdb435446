/*
 * Tests the home tab's figures of the day and its search. The calls of the fake service stay open
 * until a test answers or fails them, so the test decides when and in what order answers arrive.
 * The figures' calls are counted in the order of sending: index 0 belongs to the first onShow, and
 * each further onShow or new day adds one.
 */
import { expect, test, vi } from 'vitest'
import { NoAnswer } from '@/services/ApiResult'
import { fakeService } from '@/services/fakeService'
import { HomeTab } from './index'

/**
 * Shows the page without loading it, as onLoad would also check the login and look for updates.
 * The calls are filtered by name because onShow asks for the unread messages as well.
 */
function home() {
  const calls = fakeService()
  const page = new HomeTab()
  page.onShow()
  /** The calls for the day's figures. */
  const asked = () => calls.filter(({ name }) => name === 'getdatalist')
  const answer = (index: number, sumdatasource: object) => asked()[index]!.answer({ sumdatasource })
  return { page, asked, answer }
}

test('figures that arrive while they are hidden stay hidden until the operator shows them', async () => {
  const { page, answer } = home()
  page.eyeClick()
  await answer(0, { salecount: 3, totalmoney: 120.5, profit: null })
  expect(page.todayData).toEqual({ salecount: '****', totalmoney: '****', profit: '****' })
  // The answer was kept behind the mask, so this click shows it without a new request.
  page.eyeClick()
  expect(page.todayData).toEqual({ salecount: 3, totalmoney: 120.5, profit: null })
})

test('an empty figure shows as 0, a figure that the answer lacks keeps its last value, and a late answer is ignored', async () => {
  const { page, answer } = home()
  expect(page.todayData).toEqual({ salecount: '–', totalmoney: '–', profit: '–' })
  await answer(0, { salecount: 3, totalmoney: 120.5, profit: null })
  expect(page.todayData).toEqual({ salecount: 3, totalmoney: 120.5, profit: 0 })
  page.onShow()
  page.onShow()
  // Calls 1 and 2 are both open, and the newer is answered first. It lacks totalmoney, so 120.5
  // stays; the answer to 1 then comes too late to count.
  await answer(2, { salecount: 5, profit: 9 })
  await answer(1, { salecount: 4, totalmoney: 1, profit: 1 })
  expect(page.todayData).toEqual({ salecount: 5, totalmoney: 120.5, profit: 9 })
})

test('the figures of yesterday don\'t show as those of today, not even where today\'s lack one', async () => {
  // Only Date is faked, so promises and timers run as usual. Months count from 0: 11 is December.
  vi.useFakeTimers({ now: new Date(2026, 11, 26), toFake: ['Date'] })
  const { page, asked, answer } = home()
  await answer(0, { salecount: 3, totalmoney: 120.5, profit: 9 })
  vi.setSystemTime(new Date(2026, 11, 27))
  page.onNewDay()
  expect(page.todayData).toEqual({ salecount: '–', totalmoney: '–', profit: '–' })
  expect(asked()[1]!.data.conditionparam.begindate).toBe('2026-12-27')
  // Within one day a missing profit would keep its last value, 9. After the change of day it has
  // to stay a dash.
  await answer(1, { salecount: 1, totalmoney: 5 })
  expect(page.todayData).toEqual({ salecount: 1, totalmoney: 5, profit: '–' })
  vi.useRealTimers()
})

test('after a failed update the old figures are marked as outdated until new ones come', async () => {
  const { page, asked, answer } = home()
  await answer(0, { salecount: 3, totalmoney: 120.5, profit: 9 })
  page.onShow()
  await asked()[1]!.fail(new NoAnswer())
  expect(page).toMatchObject({ outdated: true, todayData: { salecount: 3 } })
  page.onShow()
  await answer(2, { salecount: 4 })
  expect(page).toMatchObject({ outdated: false, todayData: { salecount: 4 } })
})

test.each([
  ['商品', 'goodsmanage'],
  ['客户', 'customermanage'],
  ['供应商', 'suppliermanage'],
] as const)('a search for %s opens %s', (type, view) => {
  const page = new HomeTab()
  const openView = vi.spyOn(page, 'openView').mockReturnValue()
  page.oncheckClick(type)
  // The kind is chosen before the key is typed; doSearch looks up the view only when it runs.
  page.searchKey = 'abc'
  page.doSearch()
  expect(openView).toHaveBeenCalledWith(view, { keywords: 'abc' })
})
