/*
 * Drives `PrintCommon` against a faked print service: a template is loaded, changed as an operator
 * would, and the effect is read from the page or from the last request. The page edits its record
 * in place, so expected values come from a new `record()`.
 */
import { expect, test, vi } from 'vitest'
import { BillType } from '@/core/bills/BillType'
import { openedPage } from '@/core/openedPage'
import { fakeService, settled } from '@/services/fakeService'
import { PrintCommon } from './printCommon'

const record = () => ({
  billtype: BillType.Sale,
  papertype: '1',
  showPageHeader: true,
  unknownField: 'kept',
  bodyItem: { cols: [{ title: '商品', visible: true, forcevisible: true }, { title: '备注', visible: true }] },
  footerItems: [{ title: '合计', forcevisible: true }, { title: '自定义文本', dataField: '谢谢' }],
  globalItems: [{ name: '公司Logo', imgSrc: '/files/1' }, { name: '自定义图片', imgSrc: '/files/1' }],
})

async function opened(data: object) {
  const calls = fakeService({
    GetPrintCfg: { result: [record()] },
    SavePrintCfg: { result: 'success' },
    getpreviewbillinfo: { header: {} },
    SubmitPrintTaskData: {},
  })
  const page = openedPage(PrintCommon, { data })
  // `onLoad` doesn't wait for the template, so without this the page would still hold its empty
  // one.
  await settled()
  return { page, calls }
}

test('receipt paper leaves only the columns that always print, and fields unknown to the page are saved, too', async () => {
  const { page, calls } = await opened({ billtype: BillType.Sale, configType: 1, title: '销售单打印设置' })
  expect(page.groups.map(({ items }) => items.map(item => item.title))).toEqual([[], ['备注'], ['自定义文本']])
  page.changePageSize(5)
  // `fitReceipt` switches off the second column and the page header, and returning to paper 1
  // doesn't switch them on again.
  page.changePageSize(1)
  page.checkIndex = 1
  // Both pictures have the address '/files/1', so only a removal by index 1 leaves the logo in
  // place.
  page.deleteUrl()
  await page.submit()
  const { bodyItem, globalItems } = record()
  expect(calls.at(-1)).toMatchObject({ method: 'qx.erp.bll.print.printmanager.SavePrintCfg' })
  expect(calls.at(-1)!.data).toEqual({
    ...record(),
    papertype: 1,
    showPageHeader: false,
    showPageFooter: false,
    reportTitle: {},
    bodyItem: { cols: [bodyItem.cols[0], { ...bodyItem.cols[1], visible: false }] },
    globalItems: [globalItems[0], { ...globalItems[1], imgSrc: '' }],
  })
})

test('receipt paper can\'t be chosen for a statement', async () => {
  const { page } = await opened({ billtype: 2201, configType: 1 })
  page.changePageSize(4)
  expect(page.template.papertype).toBe('1')
})

test('after a preview, which stores the template, nothing counts as unsaved', async () => {
  const { page } = await opened({ billtype: BillType.Sale, configType: 1 })
  page.onReady()
  page.clickBill(page.groups[1]!.items[0]!)
  expect(page.dataChanged).toBe(true)
  vi.spyOn(page, 'openView').mockReturnValue()
  await page.preview()
  expect(page.openView).toHaveBeenCalledOnce()
  // Opening the preview doesn't prove that the template was stored, as `example` ignores a failed
  // `store`. The cleared flag does.
  expect(page.dataChanged).toBe(false)
})
