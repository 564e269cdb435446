import { beforeEach, expect, test, vi } from 'vitest'
import type { ListQuery } from '@/base/ListStore'
import { config } from '@/core/config'
import { PageParamStore } from '@/core/PageParamStore'
import request from '@/services/request'
import { DataInOutDetail } from './datainoutdetail'
import { DataInOutHistory } from './datainouthistory'

beforeEach(() => {
  vi.spyOn(request, 'post').mockReturnValue(new Promise(() => {}))
  vi.spyOn(config, 'hasPower').mockReturnValue(true)
})
const asked = () => (vi.mocked(request.post).mock.lastCall![1] as ListQuery).conditionparam

function opened<T extends DataInOutDetail | DataInOutHistory>(Page: new () => T, params: object) {
  const page = new Page()
  page.onLoad({ __param_id__: String(PageParamStore.setPageParam(params)) })
  return page
}

const days = { begindate: '2026-02-01', enddate: '2026-02-28' }
const shown = { beginmodifydate: '2026-02-01', endmodifydate: '2026-02-28' }

test.each([{ datasource: days, viewindex: 3 }, days])('movements are those of the days that the opener shows: %o', (params) => {
  opened(DataInOutDetail, params)
  expect(asked()).toMatchObject({ ...shown, sid: '', cid: '' })
})

test('movements are listed for whoever gets here, whatever he may see of the business tab', () => {
  vi.mocked(config.hasPower).mockReturnValue(false)
  opened(DataInOutDetail, days)
  expect(asked()).toMatchObject(shown)
})

test('a statement begins with the store that it was opened for, and leaves it with "重置"', () => {
  const page = opened(DataInOutHistory, { gid: 5, gfullname: '卷尺', sid: 3 })
  expect([asked(), page.filter]).toMatchObject([{ gid: 5, sid: 3 }, { sid: '3' }])
  page.onFilterClear()
  expect([asked(), page.filter]).toMatchObject([{ gid: 5, sid: '' }, { sid: '-1' }])
  expect([page.gain({ inqty: 0.1, outqty: 0.3 }), page.gain({ inqty: '1.2', outqty: '0.3' })]).toEqual([-0.2, 0.9])
})
