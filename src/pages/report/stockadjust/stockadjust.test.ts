import { expect, test, vi } from 'vitest'
import { PageParamStore } from '@/core/PageParamStore'
import { feedback } from '@/platform/feedback'
import { NoAnswer } from '@/services/ApiResult'
import { billService } from '@/services/billService'
import request from '@/services/request'
import { StockAdjust } from './stockadjust'

const reply = <T>(data: T) => ({ type: 'normal' as const, reqid: '', msg: '', data })

/** The page of a row with 41 pieces, while the books have others by now. */
function opened(books: number) {
  vi.spyOn(billService, 'getGoodsStoreDealQty').mockResolvedValue(reply({ '7_3_0_1': { realqty: books } }))
  const store = vi.spyOn(request, 'store').mockResolvedValue(reply({ msg: '库存调整成功' }))
  const page = new StockAdjust()
  page.onLoad({ __param_id__: String(PageParamStore.setPageParam({ gid: 7, uid: 1, deal1id: 3, soutid: 2, realqty: 41, costprice: 3 })) })
  page.onReady()
  return { page, store }
}

test('books what was counted against the books of this moment, and asks before it sends that again', async () => {
  const { page, store } = opened(31)
  for (const wrong of [{ realqty: '4 0' }, { realqty: '40', costprice: '-3' }]) {
    Object.assign(page.values, wrong)
    await page.onClick()
    expect(store).not.toHaveBeenCalled()
  }
  page.values.costprice = '3.00'
  store.mockRejectedValueOnce(new NoAnswer())
  await page.onClick()
  expect(store.mock.lastCall![1]).toMatchObject({ realqty: '40', paperqty: 31, sid: 2, costprice: '3.00' })
  const again = page.onClick()
  await vi.waitFor(() => expect(feedback.dialogs[0]?.content).toContain('调整可能已经保存'))
  feedback.dialogs[0]!.answer('cancel')
  await again
  expect(store).toHaveBeenCalledOnce()
})

test('shows what came or went meanwhile before it books a quantity that nobody typed', async () => {
  const { page, store } = opened(31)
  await page.onClick()
  expect(store).not.toHaveBeenCalled()
  expect(page.values.realqty).toBe(31)
  expect(page.dataChanged).toBe(false)
  await page.onClick()
  expect(store.mock.lastCall![1]).toMatchObject({ realqty: 31, paperqty: 31 })
})
