/*
 * Tests receipts, supplier payments, cost bills and income bills through their page objects,
 * against a fake service. Each test opens a page, inserts lines or fills the header as an operator
 * would, then checks the header, the notice or the recorded calls. Dialogs and notices live in the
 * shared feedback object, and the recorded calls in a variable of this module, so they are reset
 * before each test. Where a page asks for confirmation, the test has to answer the dialog before
 * it can await the result.
 */
import { beforeEach, describe, expect, it, test, vi } from 'vitest'
import { BillType } from '@/core/bills/BillType'
import { config } from '@/core/config'
import { openedPage } from '@/core/openedPage'
import { feedback } from '@/platform/feedback'
import { type Call, fakeService } from '@/services/fakeService'
import type { ArapBillBase } from './ArapBillBase'
import { CostBill } from './costbill'
import type { FundsBillBase } from './FundsBillBase'
import { OtherIncome } from './otherincome'
import { PayByCustomer } from './paybycustomer'
import { PayForSupplier } from './payforsupplier'

/**
 * By default the bill is wholly open and to be settled in full, as jremain also fills billmoney
 * and totalmoney. Fields in more come last and override these.
 */
const openBill = (frombillid: number, jremain: number, more = {}) =>
  ({ frombillid, frombilltype: BillType.Sale, frombillcode: `XS${frombillid}`, billname: '销售单', billmoney: jremain, jremain, totalmoney: jremain, cutofftotal: 0, ...more })

/** Types a number on the keyboard of the page. */
const type = (page: ArapBillBase, value: number) => page.onKeyboardInputChange(value)

let calls: Call[]

// A post is answered with the bill id 9, and any other call with a total of 500, which is the
// arrears that the first test waits for.
beforeEach(() => {
  feedback.dialogs.splice(0)
  feedback.notice.text = ''
  calls = fakeService(({ name }) => name === 'post' ? { billid: 9 } : { total: 500 })
})

describe('a receipt', () => {
  // The line comes in with totalmoney 0 and ends with its open 300, while the total in the header
  // stays 0 until an amount is entered.
  it('that is opened to pay a bill settles it in full, and waits for the amount that was paid', async () => {
    const page = openedPage(PayByCustomer, { isGotoPay: true, did: 3, dfullname: '老王', list: [{ ...openBill(7, 300), totalmoney: 0 }] })
    await vi.waitFor(() => expect(page.header.artotal).toBe(500))
    expect(page).toMatchObject({ dataChanged: true, header: { did: 3, totalmoney: 0 }, list: [{ totalmoney: 300, cutofftotal: 0 }] })
  })

  // Inserting bill 2 again keeps its jremain of 50 but takes the new totalmoney of 20. The
  // discounts of the two lines must give exactly 0.3, where plain floating-point addition of 0.1
  // and 0.2 gives 0.30000000000000004.
  it('lists a chosen bill once, and adds up the discounts', () => {
    const page = openedPage(PayByCustomer)
    page.onCutoffMoneyChange(9, 0)
    page.onListInsert([openBill(1, 100, { cutofftotal: 0.1 }), openBill(2, 50, { cutofftotal: 0.2 })])
    page.onListInsert([openBill(2, 50, { jremain: 49, totalmoney: 20, cutofftotal: 0.2 })])
    expect(page.list).toMatchObject([{ frombillid: 1 }, { frombillid: 2, jremain: 50, totalmoney: 20 }])
    expect(page.header.cutoffmoney).toBe(0.3)
  })

  // An amount with the sign of the open one is taken even beyond it, as 150 of 100. One with the
  // opposite sign becomes 0 and raises the notice.
  it.each([
    [100, 150, 150, ''],
    [100, -20, 0, '该单据结算金额不能超出未结金额'],
    [-200, 50, 0, '该单据结算金额不能超出未结金额'],
    [-200, -250, -250, ''],
  ])('of a bill with %d open takes %d as %d', (jremain, typed, taken, message) => {
    const page = openedPage(PayByCustomer)
    page.onListInsert([openBill(1, jremain)])
    page.typeLineMoney(page.list[0]!, 'totalmoney')
    type(page, typed)
    expect([page.list[0]!.totalmoney, feedback.notice.text]).toEqual([taken, message])
  })

  // The first account gets what the second leaves open: 100.1 + 50.2 - 20 is 130.3, less 30 is
  // 100.3. If the second pays 120 of 100, the first gets 0 and the total is 120. With no bills
  // chosen, the first balances the second with -30.
  it.each([
    [[100.1, 50.2, -20], 30, 100.3, 130.3],
    [[100], 120, 0, 120],
    [[-80], 0, -80, -80],
    [[], 30, -30, 0],
  ])('that settles %j with %d from the second account takes %d from the first', (open, money2, money1, totalmoney) => {
    const page = openedPage(PayByCustomer)
    if (open.length) page.onListInsert(open.map((jremain, index) => openBill(index, jremain)))
    page.header.money2 = money2
    page.onMoney1CompleteClick()
    expect(page.header).toMatchObject({ money1, totalmoney, taxedmoney: totalmoney, discountmoney1: totalmoney })
  })

  // Another customer clears the lines, payments and discount, and the phone too, as the new one
  // brings no c_mobile. Choosing the same customer again leaves the typed 136, although the
  // details say 139.
  it('starts anew for another customer, and keeps its phone number for the same one', () => {
    const page = openedPage(PayByCustomer, { isGotoPay: true, did: 3, dfullname: '老王', list: [openBill(7, 300, { cutofftotal: 5 })] })
    Object.assign(page.header, { money1: 300, aid1: 5, phone: '139', artotal: 500 })
    page.onDidChanged({ did: 4, fullname: '老李' })
    expect(page.list).toEqual([])
    expect(page.header).toMatchObject({ did: 4, dfullname: '老李', money1: 0, aid1: 0, totalmoney: 0, cutoffmoney: 0, artotal: undefined, phone: '' })
    page.header.phone = '136'
    page.onDidChanged({ did: 4, fullname: '老李', c_mobile: '139' })
    expect(page.header.phone).toBe('136')
  })

  it('whose amount differs from what it settles is posted only if the operator agrees', async () => {
    const posted = () => calls.filter(({ name }) => name === 'post')
    const page = openedPage(PayByCustomer, { backFrom: true })
    // Replaced so that nothing the page does on finishing runs in this test.
    vi.spyOn(page, 'finish').mockReturnValue()
    Object.assign(page.header, { did: 3, cid: 1, aid1: 5, money1: 200, totalmoney: 200 })
    page.onListInsert([openBill(1, 300)])
    // The check at the start of the second round proves that cancelling posted nothing. The bill
    // pays 200 but settles 300, so the question comes in both rounds.
    for (const answer of ['cancel', 'confirm'] as const) {
      expect(posted()).toEqual([])
      const posting = page.save('post')
      await vi.waitFor(() => expect(feedback.dialogs[0]?.content).toBe('本次收款金额不等于结算金额,请确认是否继续提单?'))
      feedback.dialogs[0]!.answer(answer)
      await posting
    }
    expect(posted()).toHaveLength(1)
  })
})

// Each row holds the page, the header fields, the amounts of the lines and the expected message,
// where an empty one means that the bill can be posted. Payments of 5 and -5 add up to 0 and still
// get past the amount check, so the missing income is what is reported.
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
])('%o with %j and lines of %j can be posted, unless a message says what is missing: "%s"', async (Bill, header, lines, message) => {
  const page = openedPage(Bill)
  if (lines.length) page.onListInsert(lines.map(totalmoney => ({ aid: 8, fullname: '运输费', totalmoney })))
  // The default cid comes first, so that the row with cid 0 can override it.
  Object.assign(page.header, { cid: 1 }, header)
  expect(await page.postValidate()).toBe(!message)
  expect(feedback.notice.text).toBe(message)
})

// Rounding the 99.5 already entered and the missing 0.5 separately would give 100 + 1 = 101. The
// payment has to equal the 100 that is open.
test.each([PayByCustomer, CostBill])('%o of a company without cents rounds a full payment once', (Bill) => {
  config.setErpCfg({ MoneyPrecision: 0 })
  const page = openedPage<FundsBillBase<object>>(Bill)
  page.onListInsert(Bill === CostBill ? [{ aid: 8, totalmoney: 100 }] : [openBill(1, 100)])
  page.header.money1 = 99.5
  page.onMoney1CompleteClick()
  expect(page.header.money1).toBe(100)
  // The config is shared with the tests that follow, and they need the default precision.
  config.setErpCfg({})
})

// The exact comparison of the cost line also shows that fullname is stored as afullname.
test('absent amounts and codes of a chosen row become 0 and empty', () => {
  const [cost, receipt] = [openedPage(CostBill), openedPage(PayByCustomer)]
  cost.onListInsert([{ aid: 8, code: null, fullname: '运输费', totalmoney: null }])
  receipt.onListInsert([openBill(1, 100, { billmoney: null, totalmoney: null, cutofftotal: null })])
  expect(cost.list).toEqual([{ aid: 8, code: '', afullname: '运输费', totalmoney: 0 }])
  expect(receipt.list).toMatchObject([{ billmoney: 0, totalmoney: 0, cutofftotal: 0 }])
})

test('a cost bill is paid to the cent from two accounts, and keeps its payments when a line is removed', async () => {
  const page = openedPage(CostBill)
  page.onListInsert([{ aid: 8, fullname: '运输费', totalmoney: 100.1 }, { aid: 8, fullname: '运输费', totalmoney: 0.2 }])
  page.header.money1 = 30
  page.onMoney2CompleteClick()
  page.onMoney1CompleteClick()
  expect(page.header).toMatchObject({ money1: 30, money2: 70.3, billmoney: 100.3 })
  // The removal waits for the dialog, so awaiting it before the answer would never end.
  const removing = page.onListRemove(0)
  feedback.dialogs[0]!.answer('confirm')
  await removing
  expect(page.header).toMatchObject({ money1: 30, money2: 70.3, billmoney: 0.2, taxedmoney: 0.2 })
})
