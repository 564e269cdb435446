/*
 * Checks which conditions the two pages of stock movements send, using a fake service that records
 * each call. A page is opened with the parameters of an opener, then the last recorded query is
 * compared.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { config } from '@/core/config'
import { openedPage } from '@/core/openedPage'
import { type Call, fakeService } from '@/services/fakeService'
import { DataInOutDetail } from './datainoutdetail'
import { DataInOutHistory } from './datainouthistory'

let calls: Call[]
const asked = () => calls.at(-1)!.data.conditionparam

beforeEach(() => {
  calls = fakeService()
  vi.spyOn(config, 'hasPower').mockReturnValue(true)
})

const days = { begindate: '2026-02-01', enddate: '2026-02-28' }
const shown = { beginmodifydate: '2026-02-01', endmodifydate: '2026-02-28' }

// The first form nests the days in `datasource`, as the statistics do; the second passes them
// directly.
test.each([{ datasource: days, viewindex: 3 }, days])('stock movements are asked for by the days of the opener, passed as %o', (params) => {
  openedPage(DataInOutDetail, params)
  expect(asked()).toMatchObject({ ...shown, sid: '', cid: '' })
})

test('stock movements are listed even for operators without the power for that list of the business tab', () => {
  vi.mocked(config.hasPower).mockReturnValue(false)
  openedPage(DataInOutDetail, days)
  expect(asked()).toMatchObject(shown)
})

test('the movements of a product begin with the store of the opener, and "重置" shows those of all stores', () => {
  const page = openedPage(DataInOutHistory, { gid: 5, gfullname: '卷尺', sid: 3 })
  // The store arrives as the number 3, but the filter holds it as the string "3".
  expect([asked(), page.filter]).toMatchObject([{ gid: 5, sid: 3 }, { sid: '3' }])
  page.onFilterClear()
  // After the reset `gid` is still 5; only the store is widened.
  expect([asked(), page.filter]).toMatchObject([{ gid: 5, sid: '' }, { sid: '-1' }])
  expect([page.gain({ inqty: 0.1, outqty: 0.3 }), page.gain({ inqty: '1.2', outqty: '0.3' })]).toEqual([-0.2, 0.9])
})
