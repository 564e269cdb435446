/*
 * Types quantities into a receipt line with 5 open at a price of 2. Going from 3 to 5 just reaches
 * the limit and gives 5 × 2 = 10; 6 is refused and 5 comes back.
 */
import { expect, it } from 'vitest'
import { config } from '@/core/config'
import { feedback } from '@/platform/feedback'
import { BuyBill } from '../buy/buybill'

it('a goods receipt takes no more than its order has open', () => {
  config.setErpCfg({})
  const page = new BuyBill()
  page.list = [{ mqty: 3, mprice: 2, canpostedinqty: 5 }]
  page.onListItemEdit(0)
  page.editing.reCalcByMqty(5, 3)
  expect(page.editItemCopy).toMatchObject({ mqty: 5, totalmoney: 10 })
  // The keyboard writes the number into the line before it reports the change.
  page.editItemCopy.mqty = 6
  page.editing.reCalcByMqty(6, 5)
  expect(page.editItemCopy).toMatchObject({ mqty: 5, totalmoney: 10 })
  page.onListItemEditOk()
  // The editor is still on the first line: OK straight after a refusal does not close it.
  expect(page.editItemIndex).toBe(0)
  expect(feedback.notice.text).toBe('本次收货数量不能超过待收货数量,待收货数量为:5')
})
