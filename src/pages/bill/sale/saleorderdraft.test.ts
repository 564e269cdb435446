import { beforeEach, expect, it, vi } from 'vitest'
import { config } from '@/core/config'
import { feedback } from '@/platform/feedback'
import request from '@/services/request'
import { SaleOrderDraft } from './saleorderdraft'

beforeEach(() => {
  config.setErpCfg({})
  config.setCurentUser({ userinfo: { IsAdministrator: 1 } })
  vi.spyOn(request, 'post').mockReturnValue(new Promise(() => {}))
})

function withGoods() {
  const page = new SaleOrderDraft()
  page.onLoad({})
  page.list = [{ mqty: 2, taxedmoney: 100, costprice: 4.5 }]
  return page
}

const fees = [{ aid: 1, fullname: '运费', money: 0.1 }, { aid: 2, fullname: '包装', money: 0 }, { aid: 3, fullname: '搬运', money: 0.2 }]
const accountInfo = { aid: 5, afullname: '现金' }
const noAccount = { aid: 0, afullname: '' }

it.each([
  ['the seller', { paytype: '0', feelist: fees, accountInfo, changed: true }, { billmoney: 100, feemoney: 0.3, afmoney: 0.3, feeaid: 5, feeafullname: '运费,搬运' }],
  ['the buyer', { paytype: '1', feelist: fees, accountInfo: noAccount, changed: true }, { billmoney: 100.3, feemoney: 0.3, afmoney: 0, feeaid: 0 }],
  ['nobody', { paytype: '1', feelist: [], accountInfo: noAccount, changed: true }, { billmoney: 100, feemoney: 0, afmoney: 0, feelist: [], feeafullname: '' }],
  ['nobody new', { paytype: '1', feelist: fees, accountInfo: noAccount, changed: false }, { feemoney: 0, feecarrier: 0 }],
])('fees borne by %s', (_, result, header) => {
  const page = withGoods()
  page.onFeeListChanged(result)
  expect(page.header).toMatchObject(header)
})

it('keeps the fees of a bill that is only looked at', () => {
  const page = withGoods()
  page.header.status = 20
  page.onFeeListChanged({ paytype: '1', feelist: fees, accountInfo: noAccount, changed: true })
  expect(page.header.feemoney).toBe(0)
})

it('asks for the store before everything else', async () => {
  const page = withGoods()
  await page.save('draft')
  expect(feedback.notice.text).toBe('请录入仓库')
})

it('reckons what the goods cost when their quantity changes', () => {
  const page = withGoods()
  page.onListItemEdit(0)
  page.reCalcByMqty(3, 2)
  page.onListItemEditOk()
  expect(page.list[0]!.costmoney).toBe(13.5)
})
