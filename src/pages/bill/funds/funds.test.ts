import { beforeEach, describe, expect, it, test, vi } from 'vitest'
import { BillType } from '@/core/bills/BillType'
import { config } from '@/core/config'
import { PageParamStore } from '@/core/PageParamStore'
import { feedback } from '@/platform/feedback'
import { billService } from '@/services/billService'
import request from '@/services/request'
import type { ArapBillBase } from './ArapBillBase'
import { CostBill } from './costbill'
import type { FundsBillBase } from './FundsBillBase'
import { OtherIncome } from './otherincome'
import { PayByCustomer } from './paybycustomer'
import { PayForSupplier } from './payforsupplier'

const reply = <T>(data: T) => ({ type: 'normal' as const, reqid: '', msg: '', data })
const openBill = (frombillid: number, jremain: number, more = {}) =>
  ({ frombillid, frombilltype: BillType.Sale, frombillcode: `XS${frombillid}`, billname: '销售单', billmoney: jremain, jremain, totalmoney: jremain, cutofftotal: 0, ...more })

function opened<T extends FundsBillBase<object>>(Bill: new () => T, params: object = {}) {
  const page = new Bill()
  page.onLoad({ __param_id__: String(PageParamStore.setPageParam(params)) })
  return page
}

/** Types a number on the keyboard of the page. */
const type = (page: ArapBillBase, value: number) => page.onKeyboardInputChange(value)

beforeEach(() => {
  feedback.dialogs.splice(0)
  feedback.notice.text = ''
  vi.spyOn(request, 'post').mockResolvedValue(reply({ total: 500 }) as never)
})

describe('a receipt', () => {
  it('opened to pay a bill settles it in full, and is paid by what is typed', async () => {
    const page = opened(PayByCustomer, { isGotoPay: true, did: 3, dfullname: '老王', list: [{ ...openBill(7, 300), totalmoney: 0 }] })
    await vi.waitFor(() => expect(page.header.artotal).toBe(500))
    expect(page).toMatchObject({ dataChanged: true, header: { did: 3, totalmoney: 0 }, list: [{ totalmoney: 300, cutofftotal: 0 }] })
  })

  it('takes chosen bills once, and sums up what is let off', () => {
    const page = opened(PayByCustomer)
    page.onCutoffMoneyChange(9, 0)
    page.onListInsert([openBill(1, 100, { cutofftotal: 0.1 }), openBill(2, 50, { cutofftotal: 0.2 })])
    page.onListInsert([openBill(2, 50, { jremain: 49, totalmoney: 20, cutofftotal: 0.2 })])
    expect(page.list).toMatchObject([{ frombillid: 1 }, { frombillid: 2, jremain: 50, totalmoney: 20 }])
    expect(page.header.cutoffmoney).toBe(0.3)
  })

  it.each([
    [100, 150, 150, ''],
    [100, -20, 0, '该单据结算金额不能超出未结金额'],
    [-200, 50, 0, '该单据结算金额不能超出未结金额'],
    [-200, -250, -250, ''],
  ])('with %d open takes %d as %d', (jremain, typed, taken, message) => {
    const page = opened(PayByCustomer)
    page.onListInsert([openBill(1, jremain)])
    page.typeLineMoney(page.list[0]!, 'totalmoney')
    type(page, typed)
    expect([page.list[0]!.totalmoney, feedback.notice.text]).toEqual([taken, message])
  })

  it.each([
    [[100.1, 50.2, -20], 30, 100.3, 130.3],
    [[100], 120, 0, 120],
    [[-80], 0, -80, -80],
    [[], 30, -30, 0],
  ])('of %j with %d on the second account takes %d on the first', (open, money2, money1, totalmoney) => {
    const page = opened(PayByCustomer)
    if (open.length) page.onListInsert(open.map((jremain, index) => openBill(index, jremain)))
    page.header.money2 = money2
    page.onMoney1CompleteClick()
    expect(page.header).toMatchObject({ money1, totalmoney, taxedmoney: totalmoney, discountmoney1: totalmoney })
  })

  it('of another customer starts anew', () => {
    const page = opened(PayByCustomer, { isGotoPay: true, did: 3, dfullname: '老王', list: [openBill(7, 300, { cutofftotal: 5 })] })
    Object.assign(page.header, { money1: 300, aid1: 5, phone: '139', artotal: 500 })
    page.onDidChanged({ did: 4, fullname: '老李' })
    expect(page.list).toEqual([])
    expect(page.header).toMatchObject({ did: 4, dfullname: '老李', money1: 0, aid1: 0, totalmoney: 0, cutoffmoney: 0, artotal: undefined, phone: '' })
    page.header.phone = '136'
    page.onDidChanged({ did: 4, fullname: '老李', c_mobile: '139' })
    expect(page.header.phone).toBe('136')
  })

  it('whose money is not what it settles is posted only if the operator means it', async () => {
    const post = vi.spyOn(billService, 'post').mockResolvedValue(reply({ billid: 9 }))
    const page = opened(PayByCustomer, { backFrom: true })
    vi.spyOn(page, 'finish').mockReturnValue()
    Object.assign(page.header, { did: 3, cid: 1, aid1: 5, money1: 200, totalmoney: 200 })
    page.onListInsert([openBill(1, 300)])
    for (const answer of ['cancel', 'confirm'] as const) {
      expect(post).not.toHaveBeenCalled()
      const posting = page.save('post')
      await vi.waitFor(() => expect(feedback.dialogs[0]?.content).toBe('本次收款金额不等于结算金额,请确认是否继续提单?'))
      feedback.dialogs[0]!.answer(answer)
      await posting
    }
    expect(post).toHaveBeenCalledOnce()
  })
})

test.each<[new () => FundsBillBase<object>, object, number[], string]>([
  [PayByCustomer, {}, [], '请录入往来单位'],
  [PayByCustomer, { did: 3, cid: 0 }, [], '请录入经手人'],
  [PayByCustomer, { did: 3, money1: 5 }, [], '收款金额与收款账户必须同时录入!'],
  [PayForSupplier, { did: 3, money2: 5 }, [], '付款金额2与付款账户2必须同时录入!'],
  [PayForSupplier, { did: 3, aid1: 5 }, [], '请输入付款金额或优惠金额!'],
  [PayByCustomer, { did: 3, cutoffmoney: 5 }, [], ''],
  [CostBill, { money1: 5 }, [5], '付款金额与付款账户必须同时录入!'],
  [CostBill, { money1: 5, aid1: 5 }, [10], '付款总金额必须等于费用总金额!'],
  [OtherIncome, {}, [0], '请录入收款金额'],
  [OtherIncome, { money1: 5, money2: -5, aid1: 5, aid2: 6 }, [], '请录入收入!'],
  [CostBill, { money1: 0.1, money2: 0.2, aid1: 5, aid2: 6 }, [0.1, 0.2], ''],
])('%o with %j and lines of %j is not posted: %s', async (Bill, header, lines, message) => {
  const page = opened(Bill)
  if (lines.length) page.onListInsert(lines.map(totalmoney => ({ aid: 8, fullname: '运输费', totalmoney })))
  Object.assign(page.header, { cid: 1 }, header)
  expect(await page.postValidate()).toBe(!message)
  expect(feedback.notice.text).toBe(message)
})

test.each([PayByCustomer, CostBill])('%o of a company without cents takes what is left of the total, rounded once', (Bill) => {
  config.setErpCfg({ MoneyPrecision: 0 })
  const page = opened<FundsBillBase<object>>(Bill)
  page.onListInsert(Bill === CostBill ? [{ aid: 8, totalmoney: 100 }] : [openBill(1, 100)])
  page.header.money1 = 99.5
  page.onMoney1CompleteClick()
  expect(page.header.money1).toBe(100)
  config.setErpCfg({})
})

test('amounts and codes that a chosen row leaves open are 0 and empty', () => {
  const [cost, receipt] = [opened(CostBill), opened(PayByCustomer)]
  cost.onListInsert([{ aid: 8, code: null, fullname: '运输费', totalmoney: null }])
  receipt.onListInsert([openBill(1, 100, { billmoney: null, totalmoney: null, cutofftotal: null })])
  expect(cost.list).toEqual([{ aid: 8, code: '', afullname: '运输费', totalmoney: 0 }])
  expect(receipt.list).toMatchObject([{ billmoney: 0, totalmoney: 0, cutofftotal: 0 }])
})

test('a cost bill is paid to the cent from two accounts, and keeps what was paid when a line goes', async () => {
  const page = opened(CostBill)
  page.onListInsert([{ aid: 8, fullname: '运输费', totalmoney: 100.1 }, { aid: 8, fullname: '运输费', totalmoney: 0.2 }])
  page.header.money1 = 30
  page.onMoney2CompleteClick()
  page.onMoney1CompleteClick()
  expect(page.header).toMatchObject({ money1: 30, money2: 70.3, billmoney: 100.3 })
  const removing = page.onListRemove(0)
  feedback.dialogs[0]!.answer('confirm')
  await removing
  expect(page.header).toMatchObject({ money1: 30, money2: 70.3, billmoney: 0.2, taxedmoney: 0.2 })
})
