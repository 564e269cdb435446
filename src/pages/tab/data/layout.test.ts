import { afterEach, expect, test, vi } from 'vitest'
import request from '@/services/request'
import { DataConf } from './dataconf'
import { dataDefaultMenu, loadLayout } from './dashboardLayout'

afterEach(() => { vi.restoreAllMocks() })

/** A service that keeps the text, or only says so. */
function service(cfg: string | undefined, keeps = true) {
  const calls: string[] = []
  const kept = { cfg }
  vi.spyOn(request, 'post').mockImplementation(async (method, data) => {
    calls.push(method.split('.').at(-1)!)
    if (!method.endsWith('saveopappmenucfg')) return { type: 'normal', reqid: '', msg: '', data: { ...kept } as never }
    if (keeps) kept.cfg = (data as { cfg: string }).cfg
    return { type: 'normal', reqid: '', msg: '', data: { msg: 'ok' } as never }
  })
  return { calls, kept }
}

test.each([true, false])('who has no boards yet gets the usual ones, stored once (kept: %s)', async (keeps) => {
  const { calls } = service(undefined, keeps)
  expect(await loadLayout()).toEqual(dataDefaultMenu)
  expect(calls).toEqual(['getopappmenucfg', 'saveopappmenucfg', 'getopappmenucfg'])
})

test.each(['{"list":[]}', 'nothing', '[{},{},{},{}]'])('a layout that can\'t be read (%s) counts as none, and stays stored', async (cfg) => {
  const { kept } = service(cfg)
  expect(await loadLayout()).toEqual(dataDefaultMenu)
  expect(kept.cfg).toBe(cfg)
})

test('saves shown cards by their places and hidden ones behind them', async () => {
  const { kept } = service(JSON.stringify(dataDefaultMenu))
  const page = new DataConf()
  await page.getData()
  const [summary, trend, goods, customers, staff] = page.boards[0]!.list.map(section => ({ ...section }))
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
