/*
 * Drives the stock count page against a fake service and checks that counts outlive the rows they
 * were made on. Both tests count as the operator does: open the popup, set the quantity on its
 * copy, confirm. The first then follows the counts through new queries to the rows handed back.
 */
import { expect, test, vi } from 'vitest'
import { BillType } from '@/core/bills/BillType'
import { openedPage } from '@/core/openedPage'
import { fakeService, settled } from '@/services/fakeService'
import { StockCheckGoodsSelector } from './stockcheckgoodsselector'

test('counts, also of 0, survive searches and cleared filters, and go back with the bill\'s own store', async () => {
  const calls = fakeService(({ name }) =>
    name === 'getgoodstree' ? undefined : { datasource: [30, 9, 4].map(gid => ({ gid, skuid: gid, uid: 1, realqty: 5 })), rowcount: 3 })
  const page = openedPage(StockCheckGoodsSelector, { billtype: BillType.StockCheck, sid: 2, sfullname: 'B' })
  const count = (row: number, qty: number) => {
    page.onEditBeginClick(page.datasource[row]!)
    page.popupTemp!.inputqty = qty
    page.onEditEndClick()
  }
  await settled()
  count(0, 7)
  count(1, 0)
  count(2, 3)
  page.onShowNegtiveChanged(false)
  // Clearing puts the default conditions back, and these must still hold the store and bill that
  // the page was opened with.
  page.onFilterClear()
  await settled()
  expect(page.onlyInStock).toBe(true)
  expect(calls.at(-1)!.data).toMatchObject({ conditionparam: { billtype: BillType.StockCheck, sid: 2, sfullname: 'B', baseunit: true, noshownegtive: true } })
  expect(page.datasource.map(row => [page.isCounted(row), row.inputqty])).toEqual([[true, 7], [true, 0], [true, 3]])

  // Drops `gid` 4, so two counts remain. They go back by `skuid`, 9 before 30, although 30 was
  // counted first.
  page.onCancelClick(page.datasource[2]!)
  const finish = vi.spyOn(page, 'finish').mockReturnValue()
  page.onOkClick()
  expect(finish.mock.calls).toMatchObject([[[{ gid: 9, sid: 2, mqty: 0 }, { gid: 30, mqty: 7 }]]])
})

test('a count shows in the list that a scan has loaded again meanwhile', async () => {
  fakeService(({ name }) => name === 'getgoodstree' ? undefined : { datasource: [{ gid: 30, uid: 1 }], rowcount: 1 })
  const page = openedPage(StockCheckGoodsSelector, { sid: 2 })
  await settled()
  page.onEditBeginClick(page.datasource[0]!)
  page.popupTemp!.inputqty = 5
  // Replaces the rows while the popup still holds its copy, so confirming has to find the new row
  // by `skuKey`.
  page.doQuery()
  await settled()
  page.onEditEndClick()
  expect(page.datasource).toMatchObject([{ inputqty: 5 }])
})
