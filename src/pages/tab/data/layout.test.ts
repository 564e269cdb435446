/*
 * Checks how the dashboard's layout is read from the service and written back, against a fake
 * service that answers from one kept string. The loading tests call loadLayout directly. The last
 * test goes through DataConf, which loads the boards, takes a new order of cards and saves, and
 * then looks at what the service kept.
 */
import { expect, test } from 'vitest'
import { fakeService } from '@/services/fakeService'
import { DataConf } from './dataconf'
import { dataDefaultMenu, loadLayout } from './dashboardLayout'

/** A service that stores the layout, or with `keeps` off only says so. */
function service(cfg: string | undefined, keeps = true) {
  const kept = { cfg }
  const calls = fakeService(({ name, data }) => {
    if (name !== 'saveopappmenucfg') return { ...kept }
    if (keeps) kept.cfg = data.cfg
    return { msg: 'ok' }
  })
  return { calls, kept }
}

test.each([true, false])('an operator without boards gets the usual ones, which are stored once (the service keeps them: %s)', async (keeps) => {
  const { calls } = service(undefined, keeps)
  expect(await loadLayout()).toEqual(dataDefaultMenu)
  // The third call reads the layout back after storing it. With `keeps` off it finds nothing
  // again, and the usual boards must come without a second attempt to store them.
  expect(calls.map(({ name }) => name)).toEqual(['getopappmenucfg', 'saveopappmenucfg', 'getopappmenucfg'])
})

// The first text is JSON but no array, the second is no JSON, and the third is an array whose
// entries are empty.
test.each(['{"list":[]}', 'nothing', '[{},{},{},{}]'])('a layout that can\'t be read (%s) gives way to the usual one, and stays stored', async (cfg) => {
  const { kept } = service(cfg)
  expect(await loadLayout()).toEqual(dataDefaultMenu)
  expect(kept.cfg).toBe(cfg)
})

test('shown cards are saved in the order of their places, hidden ones behind them', async () => {
  const { kept } = service(JSON.stringify(dataDefaultMenu))
  const page = new DataConf()
  await page.getData()
  const [summary, trend, goods, customers, staff] = page.boards[0]!.list.map(section => ({ ...section }))
  // Customers, staff and trend take the places 0, 1 and 2. The hidden summary and goods keep their
  // order and follow as 3 and 4.
  page.onDragSortChange([
    { ...summary!, isShow: 0 }, { ...trend!, SortNumber: 2 }, { ...goods!, isShow: 0 }, { ...customers!, SortNumber: 0 }, { ...staff!, SortNumber: 1 },
  ], 0)
  await page.save()
  const saved = JSON.parse(kept.cfg!)
  expect(saved[0].list.map(({ label, isShow, SortNumber }: typeof staff & object) => [label, isShow, SortNumber])).toEqual([
    ['客户分析', 1, 0], ['职员分析', 1, 1], ['销售趋势', 1, 2], ['销售汇总', 0, 3], ['商品排行', 0, 4],
  ])
  expect(saved.slice(1)).toEqual(dataDefaultMenu.slice(1))
})
