import { expect, test, vi } from 'vitest'
import { newHeader } from '@/core/bills/BillHeader'
import { BillType } from '@/core/bills/BillType'
import { PageParamStore } from '@/core/PageParamStore'
import { feedback } from '@/platform/feedback'
import { ApiResult, NoAnswer } from '@/services/ApiResult'
import { billService } from '@/services/billService'
import { DeliverGoods } from './deliverygoods'

const reply = <T>(data: T) => ({ type: 'normal' as const, reqid: '', msg: '', data })

const order = (...lines: object[]) =>
  reply({ billtype: BillType.Delivery, header: newHeader(BillType.Delivery), body0: { datasource: lines } }) as never

test('shows what is open by now after a refusal, and keeps what was ticked and typed', async () => {
  const line = { frombilldetailid: 1, mqty: 3, canpostedoutqty: 3, realqty: 9 }
  vi.spyOn(billService, 'createBizBill').mockResolvedValueOnce(order(line, { ...line, frombilldetailid: 2 })).mockResolvedValue(order({ ...line, mqty: 1, canpostedoutqty: 1, realqty: 7 }))
  vi.spyOn(billService, 'post').mockRejectedValue(new ApiResult('error', '发货数量超过原单数量'))
  const page = new DeliverGoods()
  page.onLoad({ __param_id__: String(PageParamStore.setPageParam({ billid: 7, billtype: BillType.Sale })) })
  await vi.waitFor(() => expect(page.record).toBe('there'))
  page.onInputQtyChange(page.list[0]!, 2)
  await page.onOkClick()
  expect(feedback.notice.text).toBe('发货数量超过原单数量')
  expect(page.list).toMatchObject([{ mqty: 2, canpostedoutqty: 1, realqty: 7, _checked: true }, { mqty: 3, canpostedoutqty: 0, realqty: 9 }])
})

test('posts the ticked lines with their own totals, and asks before it sends them twice', async () => {
  // An order of 30 and 10, less a discount of 4.
  const lines = [{ mqty: 3, mprice: 10, canpostedinqty: 3, taxedmoney: 27, cutofftaxedmoney: 3 }, { mqty: 1, mprice: 10, canpostedinqty: 1, taxedmoney: 9, cutofftaxedmoney: 1 }]
  const header = { ...newHeader(BillType.GoodsReceipt), cutofftaxedmoney: 4 }
  vi.spyOn(billService, 'createBizBill').mockResolvedValue(reply({ billtype: BillType.GoodsReceipt, header, body0: { datasource: lines } }) as never)
  const post = vi.spyOn(billService, 'post').mockRejectedValueOnce(new NoAnswer()).mockResolvedValue(reply({ billid: 8 }))
  const page = new DeliverGoods()
  page.onLoad({ __param_id__: String(PageParamStore.setPageParam({ billid: 7, billtype: BillType.Purchase })) })
  await vi.waitFor(() => expect(page.record).toBe('there'))

  const [first, second] = page.list
  page.onInputQtyChange(first!, 2)
  page.onItemCheckedChange(second!, false)
  await page.onOkClick()
  expect(post.mock.calls[0]![0]).toMatchObject({
    billtype: BillType.GoodsReceipt,
    header: { inqty: 2, billmoney: 20, cutofftaxedmoney: 0 },
    body0: { datasource: [{ mqty: 2, taxedmoney: 20 }] },
  })

  const again = page.onOkClick()
  await vi.waitFor(() => expect(feedback.dialogs[0]?.content).toContain('可能已经保存'))
  expect(post).toHaveBeenCalledOnce()
  feedback.dialogs[0]!.answer('confirm')
  await again
  expect(post).toHaveBeenCalledTimes(2)
})
