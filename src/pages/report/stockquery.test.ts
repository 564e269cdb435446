/*
 * Checks when the filter button of the stock list counts as lit.
 */
import { expect, test } from 'vitest'
import { openedPage } from '@/core/openedPage'
import { fakeService } from '@/services/fakeService'
import { StockQuery } from './stockquery'

test('the filter button shows a chosen category, but no drawer that was confirmed without a choice', () => {
  fakeService()
  const page = openedPage(StockQuery)
  page.onFilterConfirm()
  expect(page.filtered).toBe(false)
  // Written as the selector would fill it, with two categories joined by commas in each field.
  Object.assign(page.gfull, { parentid: '3,4', parentfullname: '手动工具,电动工具', parenttnode: '00001,00002' })
  page.onFilterConfirm()
  expect(page.filtered).toBe(true)
})
