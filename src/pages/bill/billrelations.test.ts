import { expect, it, vi } from 'vitest'
import { BillType } from '@/core/bills/BillType'
import { PageParamStore } from '@/core/PageParamStore'
import request from '@/services/request'
import { BillRelations } from './billrelations'

it('asks for the relations of its bill, and again after one of them was changed', () => {
  const post = vi.spyOn(request, 'post').mockReturnValue(new Promise(() => {}))
  const page = new BillRelations()
  page.onLoad({ __param_id__: String(PageParamStore.setPageParam({ billid: 12, billtype: BillType.Sale })) })
  expect(post.mock.lastCall![1]).toMatchObject({ conditionparam: { billid: 12, billtype: BillType.Sale, pageid: '' }, reportparam: { orders: '' } })
  page.onShow()
  expect(post).toHaveBeenCalledOnce()
  request.changes++
  page.onShow()
  expect(post.mock.lastCall![1]).toMatchObject({ conditionparam: { billid: 12 }, reportparam: { orders: 'billdate desc' } })
})
