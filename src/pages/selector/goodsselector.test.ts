/*
 * Checks the product page from its first query to the rows it hands back. A fake service answers
 * every search with the same three products, which cover a single unit, several units, and units
 * with two attributes. The tests choose quantities through the page's handlers and then look at
 * the totals, the popup, the recorded queries or the result. Later tests cover what follows a
 * product's creation and a transfer between stores.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest'
import { BillType } from '@/core/bills/BillType'
import { config } from '@/core/config'
import { openedPage } from '@/core/openedPage'
import { type Call, fakeService, settled } from '@/services/fakeService'
import { tools } from '@/device/tools'
import type { GoodsOffer, ListedGoods } from './goodsChoice'
import { GoodsSelector } from './goodsselector'

const piece = { uid: 1, unitname: '件', unittype: 1, usetype: 1 }
const box = { uid: 2, unitname: '箱', unittype: 0, unitrate: 12 }
const deals = (deal1id: number, deal2id: number) => ({ deal1id, deal1name: `色${deal1id}`, deal2id, deal2name: `码${deal2id}` })

/** A product with one unit, one with two units, and one with two attributes besides, as the service sends them. */
const goods = (): Partial<ListedGoods>[] => [
  { gid: 7, uid: 1, fullname: '锤子', price: 0, unitlist: [piece], skus: [{ gid: 7, uid: 1, price: 10 }] as ListedGoods['skus'] },
  {
    gid: 8, uid: 1, uname: '件', unitrate: 1, fullname: '螺丝刀', price: 3, unitlist: [piece, box],
    skus: [{ gid: 8, uid: 1, price: 3, sid: 9 }, { gid: 8, uid: 2, price: 30, sid: 9 }] as ListedGoods['skus'],
  },
  {
    gid: 9, uid: 1, unitrate: 1, fullname: '工作服', usedeal1: 1, usedeal2: 1, unitlist: [box, piece],
    skus: [[2, 5], [1, 6], [1, 5]].map(([one, two]) => ({ gid: 9, uid: 1, price: 50, ...deals(one!, two!) })) as ListedGoods['skus'],
  },
]

let calls: Call[]
/**
 * Reads the newest call of whatever kind, so it must be used right after the query that is meant.
 */
const lastQuery = () => calls.at(-1)!.data

async function opened(params: object = { did: 5, billtype: BillType.Sale, sid: 2 }) {
  const page = openedPage(GoodsSelector, params)
  await settled()
  return page
}
/**
 * Positions in `goods()`, whose order must match.
 */
const [HAMMER, DRIVER, COAT] = [0, 1, 2]

beforeEach(() => {
  // `goods()` builds new records for each search, so a quantity that shows after a second query
  // was put back by the page. The category tree gets no data.
  calls = fakeService(({ name }) => name === 'getgoodstree' ? undefined : { datasource: goods(), rowcount: 3 })
})

test('chosen quantities survive a new query and can be changed afterwards', async () => {
  const page = await opened()
  page.onInputQtyChange(page.datasource[HAMMER]!, 1.5)
  page.onInputQtyChange(page.datasource[DRIVER]!.units![1]!, 2)
  // The hammer's own price is 0 and counts instead of its variant's 10: 1.5 × 0 + 2 × 30 = 60.
  expect(page).toMatchObject({ selectedSkuCount: 3.5, selectedSkuMoney: 60 })

  page.doQueryCateGory({ id: 4, tnode: '00004' })
  await settled()
  expect(lastQuery()).toMatchObject({ conditionparam: { did: 5, sid: 2, pnode: '00004', parid: 4 }, reportparam: { parid: 4 } })
  expect(page.datasource[DRIVER]!.units!.map(unit => unit.inputqty)).toEqual([0, 2])
  page.onInputQtyChange(page.datasource[DRIVER]!.units![1]!, 5)
  page.onInputQtyChange(page.datasource[HAMMER]!, 0)
  // Quantity 0 takes the hammer out of the selection. The remaining key holds product 8, store 2
  // and unit 2; the store is the opener's, not the 9 in the service's record.
  expect(page.selectedGoodsArray).toMatchObject([{ skuKey: '8_2_2_0_0_0', inputqty: 5 }])
})

test('hands back each product with the fields of its chosen unit or variant', async () => {
  const page = await opened()
  const finish = vi.spyOn(page, 'finish').mockReturnValue()
  page.onOkClick()
  expect(finish).toHaveBeenLastCalledWith([])

  // Units are sorted by `uid`, so pieces come first although the service lists the box first.
  const [coat, box] = page.datasource[COAT]!.units!
  page.onInputQtyChange(page.datasource[DRIVER]!.units![1]!, 2)
  // The variants are sorted too: index 0 is colour 1 with size 5, which the service sent last.
  page.onInputQtyChange(coat!.skus![0]!, 3)
  page.onInputQtyChange(box!, 1)
  page.onOkClick()
  const rows = finish.mock.lastCall![0] as object[]
  expect(rows).toMatchObject([
    { gid: 8, fullname: '螺丝刀', uid: 2, uname: '箱', unitrate: 12, sid: 2, mqty: 2 },
    { gid: 9, fullname: '工作服', uid: 1, unitrate: 1, ...deals(1, 5), price: 50, mqty: 3, skuKey: '9_2_1_1_5_0' },
    // The service sent no variant for this unit: key, name and rate come from the list of units.
    { gid: 9, uid: 2, uname: '箱', unitrate: 12, mqty: 1, skuKey: '9_2_2_0_0_0' },
  ])
  // The nested variants serve only the list and must not reach the bill.
  expect(rows.some(row => 'skus' in row)).toBe(false)
})

test('the popup lists the variants of one colour, and can set all of them at once', async () => {
  const page = await opened()
  const coat = page.datasource[COAT]!
  const [pieces] = coat.units as [GoodsOffer]
  expect(pieces).toMatchObject({ usePopupSkus: true, deal1s: [{ dealid: 1, dealname: '色1' }, { dealid: 2, dealname: '色2' }] })
  page.popupSkus(coat, pieces)
  // Only colour 1 is shown at first, with its sizes sorted from 6, 5 to 5, 6.
  expect(page.popupSkuList.map(sku => sku.deal2id)).toEqual([5, 6])

  page.onInputQtyChange(page.popupSkuList[1]!, 3)
  // The two variants now hold 0 and 3, so there is no common quantity to show.
  expect(page.popupSkuBatchInputQty).toBe(0)
  page.onBatchInputQtyChange(page.popupSkuList, 1)
  // The batch replaces the 3 as well: two variants with 1 each at 50 make 100.
  expect(page).toMatchObject({ popupSkuTotalMoney: 100, selectedSkuCount: 2 })
  // The argument is a position in `deal1s`, so 1 means the second colour. The batch did not reach
  // its variant.
  page.showDeal1(1)
  expect(page.popupSkuList).toMatchObject([{ deal1id: 2, inputqty: 0 }])
})

test('a scan closes the popup, whose quantities then show in the list', async () => {
  let scan = (_code: string) => {}
  // Keeps the page's callback so that the test can trigger a scan itself; the returned function
  // stands for ending the scan.
  vi.spyOn(tools, 'initScan').mockImplementation((take) => {
    scan = take
    return () => {}
  })
  const page = await opened()
  page.onShow()
  page.popupSkus(page.datasource[COAT]!, page.datasource[COAT]!.units![0]!)
  page.onInputQtyChange(page.popupSkuList[0]!, 3)
  scan('6973000004801')
  await settled()
  expect(page.popupShow).toBe(false)
  expect(page.datasource[COAT]!.units![0]!.skus).toMatchObject([{ inputqty: 3 }, {}, {}])
  expect(page.selectedSkuCount).toBe(3)
})

describe('a product just created', () => {
  // One product has a single unit, and the string "8" must match the number 8. Product 9 needs a
  // choice among its variants, so the popup opens and nothing is counted yet. Product 99 is not in
  // the answer, so its id stays in `quickAddGoodsId`.
  test.each([
    [7, { selectedSkuCount: 1, popupShow: false }],
    ['8', { selectedSkuCount: 1, popupShow: false }],
    [9, { selectedSkuCount: 0, popupShow: true }],
    [99, { selectedSkuCount: 0, popupShow: false, quickAddGoodsId: 99 }],
  ])('%s is chosen, or its variants are opened', async (gid, expected) => {
    const page = await opened()
    page.onPageResult({ data: { gid } }, 'goodseditor')
    await settled()
    expect(page).toMatchObject({ quickAddGoodsId: -1, ...expected })
  })
})

test('a product just created is listed in spite of search and filter, and though it has no stock', async () => {
  const page = await opened()
  page.doQueryCateGory({ id: 4, tnode: '00004' })
  Object.assign(page.conditionparam, { searchkey: '锤', haveshelves: true })
  page.onPageResult({ data: { gid: 7 }, code: '0107' }, 'goodseditor')
  // The new product's code replaces the search, and category and shelf filter are reset, while the
  // opener's `did`, `sid` and `billtype` remain.
  const created = { searchkey: '0107', parid: 0, haveshelves: false, did: 5, sid: 2, billtype: BillType.Sale }
  expect(lastQuery()).toMatchObject({ conditionparam: { ...created, noshownegtive: false }, reportparam: { parid: 0 } })
  await settled()
  page.doQuery()
  // Products without stock are let in for one query only: the next one sends `noshownegtive` as
  // true again, but keeps the code as search.
  expect(lastQuery()).toMatchObject({ conditionparam: { ...created, noshownegtive: true } })
  page.onTreeItemClick({ id: 4, tnode: '00004', fullname: '', level: 1 })
  // Tapping a category drops the search for the code, which would otherwise narrow that category
  // to the new product.
  expect(lastQuery()).toMatchObject({ conditionparam: { searchkey: '', parid: 4 } })
})

test('a transfer between stores shows no prices until the filter is cleared', async () => {
  vi.spyOn(config, 'getErpCfg').mockReturnValue({ AllowNegativeStockOrder: 1 })
  const page = await opened({ billtype: '701', sid: 3 })
  expect(page).toMatchObject({ title: '商品调拨', showPrice: false })
  // The first recorded call is the page's opening query. The opener gave no `did`, so 0 is sent.
  expect(calls[0]!.data).toMatchObject({ conditionparam: { billtype: '701', did: 0, sid: 3, noshownegtive: false, getsku: true } })

  page.doQueryCateGory({ id: 4, tnode: '00004' })
  page.onFilterClear()
  // Clearing the filter also removes the bill type and store that the opener gave, so the page
  // turns into a plain product choice with prices.
  expect(page).toMatchObject({ title: '商品选择', showPrice: true, cateGorySelectedTnode: '00000' })
  expect(lastQuery()).toMatchObject({ conditionparam: { billtype: '', sid: '', pnode: '00000' }, reportparam: { parid: 0 } })
})
