/*
 * Tests the scanning of barcodes in the scan tab and in the selector that gives products to a
 * bill. Lookups stay open in `calls` until answerAll answers them from `found`, so a test can act
 * between a scan and its answer. The two pages are checked for their differences, too: the
 * selector counts quantities and keeps its list while hidden, the tab does neither.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import type { ScannedProduct } from '@/base/BaseScanGoods'
import { feedback } from '@/platform/feedback'
import { ApiResult } from '@/services/ApiResult'
import { type Call, fakeService, settled } from '@/services/fakeService'
import { tools } from '@/device/tools'
import { ScanGoodsSelector } from '../../selector/scangoodsselector'
import { ScanTab } from './indexscan'

/** The rows that the service finds by each barcode: a hammer, and a coat in two sizes. */
const found: Record<string, object[]> = {
  1: [{ gid: 1, uid: 1, fullname: '锤子' }],
  2: [{ gid: 2, uid: 1, deal1id: 5, fullname: 'M' }, { gid: 2, uid: 1, deal1id: 6, fullname: 'L' }],
}
/** The lookups, which stay open until `answerAll`. */
let calls: Call[]

/**
 * Takes the calls out of the list, so none is answered twice, and answers them in the order in
 * which they stand there; a test may reverse them first. An unknown code gets no rows, and
 * 'refused' fails. The rows are cloned because the pages may change them, while `found` serves all
 * tests.
 */
async function answerAll() {
  for (const { data, answer, fail } of calls.splice(0)) {
    if (data.barcodes === 'refused') void fail(new ApiResult('error', '不行'))
    else void answer(structuredClone(found[data.barcodes] ?? []))
  }
  await settled()
}

// Dialogs are kept outside the pages, so those of the last test must go. The mocked music keeps
// scans silent.
beforeEach(() => {
  feedback.dialogs = []
  vi.spyOn(tools, 'playMusic').mockReturnValue()
  calls = fakeService()
})

function shown<T extends ScanTab | ScanGoodsSelector>(Page: new () => T): T {
  const page = new Page()
  page.onLoad()
  page.onShow()
  return page
}

/**
 * Sends all codes before the first is answered, so several lookups are open at the same time.
 */
async function scan(page: ScanTab | ScanGoodsSelector, ...codes: string[]) {
  for (const code of codes) void page.searchGoodsByBarcode(code)
  await answerAll()
}

const listed = (page: { datasource: ScannedProduct[] }) =>
  page.datasource.map(({ fullname, inputqty, _checked }) => [fullname, inputqty, _checked])

test('products scanned again move up, count on and keep their tick; several products with one barcode start unticked, until one gets a quantity', async () => {
  const page = shown(ScanGoodsSelector)
  // The blank and the line end around the code must be cut off, or `found` would have no rows for
  // it.
  await scan(page, ' 1\r\n', '2')
  expect(listed(page)).toEqual([['M', 1, false], ['L', 1, false], ['锤子', 1, true]])

  page.onItemClick(page.datasource[1]!)
  // Index 2 is the hammer. The next scan adds 1 to the 2.5, which makes 3.5, and moves it to the
  // top.
  page.onInputQtyChange(page.datasource[2]!, 2.5)
  await scan(page, '1')
  expect(listed(page)).toEqual([['锤子', 3.5, true], ['M', 1, false], ['L', 1, true]])
  // Index 1 is now M, which has no tick. Typing 4 ticks it, so it is among the products given out.
  page.typeQty(page.datasource[1]!)
  page.onKeyboardInputChange(4)

  const finish = vi.spyOn(page, 'finish').mockReturnValue()
  page.onOkClick()
  // L comes before M here, although the list on the screen has M first.
  expect(finish.mock.calls).toMatchObject([[[{ fullname: '锤子', mqty: 3.5 }, { fullname: 'L', mqty: 1 }, { fullname: 'M', mqty: 4 }]]])
})

test('answers that come in another order are listed in the order of scanning', async () => {
  const page = shown(ScanGoodsSelector)
  for (const code of ['1', 'refused', '2']) void page.searchGoodsByBarcode(code)
  // Now the code scanned last is answered first. The list must be the same as if the answers had
  // come in order, and the failed lookup between them leaves a notice but no row.
  calls.reverse()
  await answerAll()
  expect(listed(page)).toEqual([['M', 1, false], ['L', 1, false], ['锤子', 1, true]])
  expect(feedback.notice.text).toBe('商品 refused 查询失败：不行')
})

test('the scan tab counts no quantities, and gives the bill its products in the order of their first scan', async () => {
  const page = shown(ScanTab)
  await scan(page, '1', '2', '1')
  expect(listed(page)).toEqual([['锤子', undefined, true], ['L', undefined, false], ['M', undefined, false]])

  const open = vi.spyOn(page, 'openView').mockReturnValue()
  page.onItemClick(page.datasource[1]!)
  // A removed product loses its place: scanned again, the hammer comes behind L. M was never
  // ticked and is left out.
  page.onRemove(page.datasource[0]!)
  await scan(page, '1')
  page.onOkClick('saleorderdraft')
  expect(open.mock.calls).toMatchObject([['saleorderdraft', { list: [{ fullname: 'L' }, { fullname: '锤子' }] }]])
})

test('the scan tab ignores answers that come after it was left, and is empty when it shows again', async () => {
  const page = shown(ScanTab)
  await scan(page, '1')
  // This lookup is still open when the tab is left and is answered only after the return, where it
  // must not add to the new list.
  void page.searchGoodsByBarcode('2')
  page.onHide()
  expect(feedback.notice.kind).toBe('none')
  page.onShow()
  await answerAll()
  expect(page.datasource).toEqual([])
  page.onOkClick('saleorderdraft')
  expect(feedback.notice.text).toBe('请选择商品')
})

test('the list stays while a product for an unknown barcode is created, which is then added', async () => {
  const page = shown(ScanGoodsSelector)
  await scan(page, '1')
  // Stands for the visit to the product editor. The hammer scanned before has to survive it.
  page.onHide()
  page.onShow()
  // The barcode that the editor hands back is looked up like a scanned one, so both sizes appear.
  page.onPageResult({ data: { barcode: '2' } }, 'goodseditor')
  await answerAll()
  expect(listed(page)).toEqual([['M', 1, false], ['L', 1, false], ['锤子', 1, true]])
})

test('answers that come while a quantity is being typed don\'t move that quantity to another product', async () => {
  const page = shown(ScanGoodsSelector)
  await scan(page, '1')
  const opened = vi.spyOn(page, 'typeQty')
  // Compared by identity below: the row that is being typed into must stay the same object in the
  // same place. New products go beneath it, and the scan of '1' raises its quantity to 2 where it
  // stands.
  const typed = page.datasource[0]
  page.isTyping = true
  await scan(page, '2', '1')
  expect(opened).not.toHaveBeenCalled()
  expect(page.datasource[0]).toBe(typed)
  expect(listed(page)).toEqual([['锤子', 2, true], ['M', 1, false], ['L', 1, false]])
})

test('the camera reads on while a code is looked up, and pauses while the page asks about an unknown one', async () => {
  const page = shown(ScanTab)
  // `found` has no rows for this code, which leads to the question whether to add the product.
  void page.searchGoodsByBarcode('9')
  expect(page.isCameraReading).toBe(true)
  await answerAll()
  expect(feedback.dialogs).toMatchObject([{ title: '没找到商品是否添加', content: '9' }])
  expect(page.isCameraReading).toBe(false)

  const open = vi.spyOn(page, 'openView').mockReturnValue()
  feedback.dialogs[0]!.answer('confirm')
  await answerAll()
  expect(open).toHaveBeenCalledWith('goodseditor', { barcode: '9' })
  // The question has been answered, and as openView is mocked the page is still in front, so the
  // camera reads again.
  expect(page.isCameraReading).toBe(true)
})
