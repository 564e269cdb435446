import { afterEach, expect, test, vi } from 'vitest'
import { NoAnswer } from '@/services/ApiResult'
import request from '@/services/request'
import { HomeTab } from './index'

afterEach(() => { vi.restoreAllMocks() })

const settle = () => new Promise(resolve => setTimeout(resolve))

/** Each call for the day's figures waits here for its answer; messages are never answered. */
function home() {
  const answers: ((sumdatasource: object) => Promise<unknown>)[] = []
  vi.spyOn(request, 'post').mockImplementation((method) => {
    return new Promise((resolve) => {
      if (!method.endsWith('getdatalist')) return
      answers.push((sumdatasource) => {
        resolve({ type: 'normal', reqid: '', msg: '', data: { sumdatasource } as never })
        return settle()
      })
    })
  })
  const page = new HomeTab()
  page.onShow()
  return { page, answers }
}

test('figures that come while they are hidden show only when the operator wants them', async () => {
  const { page, answers } = home()
  page.eyeClick()
  await answers[0]!({ salecount: 3, totalmoney: 120.5, profit: null })
  expect(page.todayData).toEqual({ salecount: '****', totalmoney: '****', profit: '****' })
  page.eyeClick()
  expect(page.todayData).toEqual({ salecount: 3, totalmoney: 120.5, profit: null })
})

test('a missing figure counts as 0, one left out keeps its last value, and a late answer changes nothing', async () => {
  const { page, answers } = home()
  expect(page.todayData).toEqual({ salecount: '–', totalmoney: '–', profit: '–' })
  await answers[0]!({ salecount: 3, totalmoney: 120.5, profit: null })
  expect(page.todayData).toEqual({ salecount: 3, totalmoney: 120.5, profit: 0 })
  page.onShow()
  page.onShow()
  await answers[2]!({ salecount: 5, profit: 9 })
  await answers[1]!({ salecount: 4, totalmoney: 1, profit: 1 })
  expect(page.todayData).toEqual({ salecount: 5, totalmoney: 120.5, profit: 9 })
})

test('figures that could not be asked for anew are marked until they come', async () => {
  const { page, answers } = home()
  await answers[0]!({ salecount: 3, totalmoney: 120.5, profit: 9 })
  vi.mocked(request.post).mockRejectedValueOnce(new NoAnswer())
  page.onShow()
  await settle()
  expect(page).toMatchObject({ outdated: true, todayData: { salecount: 3 } })
  page.onShow()
  await answers[1]!({ salecount: 4 })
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
  page.searchKey = 'abc'
  page.doSearch()
  expect(openView).toHaveBeenCalledWith(view, { keywords: 'abc' })
})
