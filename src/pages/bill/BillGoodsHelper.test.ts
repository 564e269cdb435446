/*
 * Checks how rows of a product search become bill lines, how lines are keyed, and which tax and
 * discount apply to a type of bill. Expected lines name only the fields under test, as
 * `toMatchObject` ignores the rest.
 */
import { priceListKey, storeQtyKey } from '@/core/bills/lineKeys'
import { expect, it } from 'vitest'
import type { BillLine } from '@/core/bills/BillLine'
import { BillType } from '@/core/bills/BillType'
import type { GoodsSearchRow } from '@/core/bills/GoodsSearchRow'
import { config } from '@/core/config'
import { BillGoodsHelper } from './BillGoodsHelper'

const unitlist = [
  { uid: 1, unitname: '瓶', unittype: 1 },
  { uid: 2, unitname: '箱', unittype: 0, unitrate: 12 },
]

it.each<[string, GoodsSearchRow & Record<string, unknown>, BillLine]>([
  ['fields that are named as on a line win', { code: 'a', gcode: 'b', fullname: 'c', batchno: 0, isbatchno: 1 }, { gcode: 'b', gfullname: 'c', isbatchno: 1 }],
  ['prices, gifts and remarks are not taken over', { mprice: 25, isgift: 1, remark: 'x' }, { mprice: 0, isgift: 0, remark: '' }],
  ['a typed quantity replaces an absent one', { mqty: 0, inputqty: 3 }, { mqty: 3 }],
  ['no quantity is 0', {}, { mqty: 0 }],
  ['`qty` becomes `realqty`, and that becomes `real_qty`', { qty: 10, realqty: 8 }, { realqty: 10, real_qty: 8 }],
  ['another unit has its own rate', { uid: 2, uname: '箱', unitrate: 1, unitlist }, { muid: 2, mufullname: '箱', qtyrate: 12 }],
  ['the base unit is 1', { uid: 1, unitrate: 12, unitlist }, { muid: 1, qtyrate: 1 }],
  ['the rate of a row without a unit list is kept', { uid: 2, unitrate: 6 }, { qtyrate: 6 }],
])('makes a line of a chosen product: %s', (_, row, line) => {
  expect(BillGoodsHelper.mapGoodsSearch([row])).toMatchObject([line])
})

it('a line has one key in price lists and another in the quantities of a store', () => {
  // Missing parts count as 0, and `deal3id` leaves no trace in the key: its 9 doesn't appear.
  expect(priceListKey({ gid: 7, muid: 2, deal1id: 3, deal3id: 9 })).toBe('7_2_3_0_0')
  // Here the unit is `uid`, 5, at the end; `muid` is ignored.
  expect(storeQtyKey({ gid: 7, muid: 2, uid: 5, deal1id: 3 })).toBe('7_3_0_5')
  expect(storeQtyKey({ gid: 7 })).toBe('7_0_0_0')
})

it.each([
  [BillType.Sale, { taxenable: true, tax: 13, discountenable: false, discount: 95 }],
  [BillType.PurchaseReturn, { taxenable: false, tax: 9, discountenable: true, discount: 100 }],
  [BillType.StockCheck, { taxenable: false, tax: 0, discountenable: false, discount: 100 }],
])('tax and discount of bill type %i', (billtype, expected) => {
  // One configuration serves all three types. The sale has its tax switched on, but no switch for
  // the discount, so 95 is reported as not enabled. For purchases it is the reverse, and a
  // discount rate of 0 becomes 100. A stock check takes neither rate.
  config.setErpCfg({ EnableSaleTaxRate: 1, SaleTaxRate: 13, SaleCutRate: 95, BuyTaxRate: 9, EnableBuyCutRate: true, BuyCutRate: 0 })
  expect(BillGoodsHelper.getTaxAndDiscountInfo(billtype)).toEqual(expected)
  expect(BillGoodsHelper.getDiscountVisible(billtype)).toBe(expected.discountenable)
})
