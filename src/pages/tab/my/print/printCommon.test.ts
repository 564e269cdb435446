import { expect, test, vi } from 'vitest'
import { PageParamStore } from '@/core/PageParamStore'
import request from '@/services/request'
import { PrintCommon } from './printCommon'

const record = () => ({
  billtype: 604,
  papertype: '1',
  showPageHeader: true,
  foreign: 'kept',
  bodyItem: { cols: [{ title: '商品', visible: true, forcevisible: true }, { title: '备注', visible: true }] },
  footerItems: [{ title: '合计', forcevisible: true }, { title: '自定义文本', dataField: '谢谢' }],
  globalItems: [{ name: '公司Logo', imgSrc: '/files/1' }, { name: '自定义图片', imgSrc: '/files/1' }],
})

async function opened(data: object) {
  const post = vi.spyOn(request, 'post').mockImplementation(async () =>
    ({ type: 'normal', reqid: '', msg: '', data: { result: [record()] } as never }))
  const page = new PrintCommon()
  page.onLoad({ __param_id__: String(PageParamStore.setPageParam({ data })) })
  await vi.waitFor(() => expect(page.record).toBe('there'))
  return { page, post }
}

test('a receipt takes the columns that always print, and is saved with what the page doesn\'t know', async () => {
  const { page, post } = await opened({ billtype: 604, configType: 1, title: '销售单打印设置' })
  expect(page.groups.map(({ items }) => items.map(item => item.title))).toEqual([[], ['备注'], ['自定义文本']])
  page.changePageSize(5)
  page.changePageSize(1)
  page.checkIndex = 1
  page.deleteUrl()
  await page.submit()
  const { bodyItem, globalItems } = record()
  expect(post.mock.lastCall).toEqual(['qx.erp.bll.print.printmanager.SavePrintCfg', {
    ...record(),
    papertype: 1,
    showPageHeader: false,
    showPageFooter: false,
    reportTitle: {},
    bodyItem: { cols: [bodyItem.cols[0], { ...bodyItem.cols[1], visible: false }] },
    globalItems: [globalItems[0], { ...globalItems[1], imgSrc: '' }],
  }])
})

test('a statement is too wide for a receipt', async () => {
  const { page } = await opened({ billtype: 2201, configType: 1 })
  page.changePageSize(4)
  expect(page.template.papertype).toBe('1')
})

test('a preview stores the template: leaving asks nothing', async () => {
  const { page, post } = await opened({ billtype: 604, configType: 1 })
  page.onReady()
  page.clickBill(page.groups[1]!.items[0]!)
  expect(page.dataChanged).toBe(true)
  post.mockImplementation(async () => ({ type: 'normal', reqid: '', msg: '', data: { result: 'success', header: {} } as never }))
  vi.spyOn(page, 'openView').mockReturnValue()
  await page.preview()
  expect(page.openView).toHaveBeenCalledOnce()
  expect(page.dataChanged).toBe(false)
})
