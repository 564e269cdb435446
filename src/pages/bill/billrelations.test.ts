/*
 * Checks when the list of related bills sends its request: on opening, and on showing only once
 * Request.changes has moved.
 */
import { expect, it } from 'vitest'
import { BillType } from '@/core/bills/BillType'
import { openedPage } from '@/core/openedPage'
import { fakeService } from '@/services/fakeService'
import { Request } from '@/services/request'
import { BillRelations } from './billrelations'

it('lists the relations of its bill, and asks for them again after something was stored', () => {
  const calls = fakeService()
  const page = openedPage(BillRelations, { billid: 12, billtype: BillType.Sale })
  expect(calls[0]!.data).toMatchObject({ conditionparam: { billid: 12, billtype: BillType.Sale, pageid: '' }, reportparam: { orders: '' } })
  page.onShow()
  expect(calls).toHaveLength(1)
  // Raising the counter stands for a stored change. Without it, the onShow above sends nothing and
  // one call remains.
  Request.changes++
  page.onShow()
  expect(calls[1]!.data).toMatchObject({ conditionparam: { billid: 12 }, reportparam: { orders: 'billdate desc' } })
})
