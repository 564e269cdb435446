/*
 * Checks how `SaleOrderDraft` books fees, asks for missing entries, works out cost and explains
 * its total. The tests run on a fake service with an administrator as user, and most start from
 * the single line that `withGoods` puts on the page.
 */
import { beforeEach, expect, it } from 'vitest'
import { BillStatus } from '@/core/bills/BillStatus'
import { config } from '@/core/config'
import { openedPage } from '@/core/openedPage'
import { feedback } from '@/platform/feedback'
import { fakeService } from '@/services/fakeService'
import { SaleOrderDraft } from './saleorderdraft'

beforeEach(() => {
  config.setErpCfg({})
  config.setCurentUser({ userinfo: { IsAdministrator: 1 } })
  fakeService()
})

function withGoods() {
  const page = openedPage(SaleOrderDraft)
  page.list = [{ mqty: 2, taxedmoney: 100, costprice: 4.5 }]
  return page
}

/**
 * The fee of 0 must vanish from the names and the list. 0.1 + 0.2 is not exactly 0.3 in floating
 * point, so the expected 0.3 also checks the rounding.
 */
const fees = [{ aid: 1, fullname: '运费', money: 0.1 }, { aid: 2, fullname: '包装', money: 0 }, { aid: 3, fullname: '搬运', money: 0.2 }]
const accountInfo = { aid: 5, afullname: '现金' }
const noAccount = { aid: 0, afullname: '' }

// With paytype '0' the fees stay out of the bill's amount (100) and go to `afmoney`. With '1' they
// are added to it: 100 + 0.3 = 100.3.
it.each([
  ['the seller', { paytype: '0', feelist: fees, accountInfo, changed: true }, { billmoney: 100, feemoney: 0.3, afmoney: 0.3, feeaid: 5, feeafullname: '运费,搬运' }],
  ['the buyer', { paytype: '1', feelist: fees, accountInfo: noAccount, changed: true }, { billmoney: 100.3, feemoney: 0.3, afmoney: 0, feeaid: 0 }],
  ['nobody', { paytype: '1', feelist: [], accountInfo: noAccount, changed: true }, { billmoney: 100, feemoney: 0, afmoney: 0, feelist: [], feeafullname: '' }],
  ['nobody, as nothing was changed', { paytype: '1', feelist: fees, accountInfo: noAccount, changed: false }, { feemoney: 0, feecarrier: 0 }],
])('fees borne by %s', (_, result, header) => {
  const page = withGoods()
  page.onFeeListChanged(result)
  expect(page.header).toMatchObject(header)
})

it('keeps the fees of a posted bill as they are', () => {
  const page = withGoods()
  // Posting makes the header read-only, so the result is ignored although it says `changed`.
  page.header.status = BillStatus.Post
  page.onFeeListChanged({ paytype: '1', feelist: fees, accountInfo: noAccount, changed: true })
  expect(page.header.feemoney).toBe(0)
})

it('asks for the store first if several entries are missing', async () => {
  const page = withGoods()
  await page.save('draft')
  expect(feedback.notice.text).toBe('请录入仓库')
})

// The cost follows the typed quantity: 3 × 4.5 = 13.5. It is read from the list after OK, because
// typing changes only the editor's copy.
it('calculates what the goods cost the company when their quantity changes', () => {
  const page = withGoods()
  page.onListItemEdit(0)
  page.editing.reCalcByMqty(3, 2)
  page.onListItemEditOk()
  expect(page.list[0]!.costmoney).toBe(13.5)
})

// In the tax row the amount before the bill discount is 206.88 + 5.05 = 211.93. Less 187.55 that
// leaves 24.38 tax, and the reduction is 192 + 24.38 - 211.93 = 4.45.
it.each([
  ['a line discount', { totalmoney: 204.36, discountmoney1: 197.09, taxmoney: 0, taxedmoney: 195.42, cutofftaxedmoney: 1.67 }, 7.27, 0],
  ['tax', { totalmoney: 192, discountmoney1: 187.55, taxmoney: 23.8, taxedmoney: 206.88, cutofftaxedmoney: 5.05 }, 4.45, 24.38],
  ['a coupon', { totalmoney: 52, discountmoney1: 52, taxmoney: 0, taxedmoney: 47, cutofftaxedmoney: 0 }, 5, 0],
])('shows what makes the total differ from the prices: %s', (_, header, reduction, taxBeforeDiscount) => {
  const page = withGoods()
  Object.assign(page.header, header)
  expect(page).toMatchObject({ reduction, taxBeforeDiscount })
})
