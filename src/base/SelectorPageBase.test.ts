/*
 * Checks how a selector page walks through nested categories and which rows it hands back. The
 * fake service answers each query with the same rows by itself, and `finish` is replaced by a spy,
 * so the tests read the result from its arguments.
 */
import { expect, test, vi } from 'vitest'
import { fakeService, settled } from '@/services/fakeService'
import { SelectorPageBase } from './SelectorPageBase'

class Selector extends SelectorPageBase {
  override reportparam = { parid: 0, pagerow: 20 }
  override queryparentKeyPairs = { parid: 'did' }
}

function opened(rows: object[] = []) {
  const calls = fakeService(() => ({ datasource: rows, rowcount: rows.length }))
  const page = new Selector()
  const finish = vi.spyOn(page, 'finish').mockReturnValue()
  const levels = () => calls.map(({ data }) => data.reportparam.parid)
  return { page, finish, levels }
}

test('opens categories, goes back up one by one, and hands back a row that is no category', () => {
  const { page, finish, levels } = opened()
  page.onLoad()
  page.onItemClick({ did: 5, parentid: 0, isparent: true })
  // Both true and 1 mark a category. `parid` takes the `did` of the opened row, hence 0, 5, 8 on
  // the way down.
  page.onItemClick({ did: 8, parentid: 5, isparent: 1 })
  page.onBackClick()
  page.onBackClick()
  expect(levels()).toEqual([0, 5, 8, 5, 0])
  expect(finish).not.toHaveBeenCalled()

  const row = { did: 9, parentid: 0, isparent: 0 }
  page.onItemClick(row)
  expect(finish).toHaveBeenCalledExactlyOnceWith(row)
})

test('hands back the checked rows in the order of the list', async () => {
  const { page, finish } = opened([{ did: 1 }, { did: 2, isparent: true }, { did: 3 }])
  page.multiple = true
  page.onLoad()
  await settled()
  page.onComplete()
  expect(finish).toHaveBeenLastCalledWith([])
  // Row 3 is checked before row 2, and row 1 is checked and unchecked again, which leaves 2 and 3
  // in list order.
  for (const at of [2, 1, 0, 0]) page.onItemClick(page.datasource[at]!)
  page.onComplete()
  expect(finish.mock.lastCall![0]).toMatchObject([{ did: 2 }, { did: 3 }])
})
