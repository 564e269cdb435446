/*
 * Drives goods bills the way an operator does, against a fake service whose calls stay open until
 * the test answers or fails them. A test thereby decides in which order prices, balances, stock
 * and saves come back, which is what most of the rules checked here depend on. The list of calls,
 * the open dialogs and the configuration are shared and set anew before a test. Questions are
 * found and answered in feedback.dialogs, short messages in feedback.notice. Page code goes on in
 * promises, so a test has to let these run before it checks the result.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { newHeader } from '@/core/bills/BillHeader'
import { BillType } from '@/core/bills/BillType'
import { config } from '@/core/config'
import { openedPage } from '@/core/openedPage'
import { feedback } from '@/platform/feedback'
import { ApiResult, NoAnswer } from '@/services/ApiResult'
import { type Call, fakeService, settled } from '@/services/fakeService'
import { GoodsBillBase } from './GoodsBillBase'
import { SaleReturns } from './sale/salereturns'

/**
 * Grows while a test runs. The result of called is a filtered copy of that moment, so it has to be
 * asked for again after a step that sends something.
 */
let calls: Call[]
/**
 * The page that afterEach unloads. A test that calls openedPage directly has to store its page
 * here itself.
 */
let opened: GoodsBillBase | undefined

/** The calls of one method, the oldest first. */
const called = (method: string) => calls.filter(({ name }) => name === method)

/**
 * The bill type is bound in a small subclass, because openedPage gets a class to build and not a
 * finished page.
 */
function open(billtype: BillType = BillType.Sale, header = {}) {
  class Bill extends GoodsBillBase {
    constructor() { super(billtype) }
  }
  const page = opened = openedPage(Bill)
  // A save first asks for customer, store and handler, so these are filled in. Which of the two
  // stores counts depends on the bill type. Assigning them directly runs no change handler, so the
  // first balance a test finds among the calls comes from its own change. The given header goes
  // last and can blank a field again.
  Object.assign(page.header, { did: 1, soutid: 5, sinid: 5, cid: 9 }, header)
  return page
}

/**
 * Two units of 12, so a line of these holds 24 base units.
 */
const cola = { gid: 7, uid: 2, unitrate: 12, fullname: '可乐', mqty: 2 }
/**
 * The key starts with the gid and uid of the product above and must be changed along with them, or
 * the line finds no price.
 */
const prices = (price: number) => ({ pricelist: { '7_2_0_0_0': { price, prebuyprice: 6 } } })

/** A bill with a line for each amount. */
async function withLines(billtype: BillType, ...amounts: number[]) {
  const page = open(billtype)
  for (const price of amounts) {
    // With a quantity of 1, the price is also the amount of the line, as long as no tax is
    // configured.
    page.onListInsert([{ ...cola, mqty: 1 }])
    // Answered before the next line is inserted, so the last call is the one for this line. Tests
    // that count price calls start from one per amount.
    await called('getgoodspricelist').at(-1)!.answer(prices(price))
  }
  return page
}

const saleOf = (...amounts: number[]) => withLines(BillType.Sale, ...amounts)

async function answerQuestion(answer: 'confirm' | 'cancel') {
  // The question may come some promises later. Waiting for exactly one dialog also catches a
  // second one that was left open.
  await vi.waitFor(() => expect(feedback.dialogs).toHaveLength(1))
  feedback.dialogs[0]!.answer(answer)
  await settled()
}

/** Chooses another customer and agrees to replace the prices, which fail to load. */
async function loseNewPrices(page: GoodsBillBase) {
  page.onDidChanged({ did: 2 })
  await called('getartotal').at(-1)!.answer({})
  await answerQuestion('confirm')
  // The lines keep their old prices, but the page still counts the new ones as missing. The tests
  // that use this helper start from that state.
  await called('getgoodspricelist').at(-1)!.fail()
}

async function submit(page: GoodsBillBase) {
  // Not awaited, because the save doesn't end before its calls and questions are answered, and
  // that is up to the test.
  void page.save('submit')
  await settled()
}

beforeEach(() => {
  calls = fakeService()
  // Tests may end with an open dialog. Left there, it would be the first one that the next test
  // answers.
  feedback.dialogs = []
  // Tests about taxes, line discounts and precisions set the configuration again themselves.
  config.setErpCfg({ HasMultipleStock: true })
  config.setCurentUser({ userinfo: { IsAdministrator: 1 } })
})

afterEach(() => opened?.onUnload())

it('asks before a bill is posted with a payment that exceeds it', async () => {
  const page = await saleOf(22, 79.2)
  // Pays the 101.2 of both lines. Removing the second leaves a bill of 22, and the payment isn't
  // lowered with it, so 79.2 are too much.
  page.onMoney1CompleteClick()
  void page.onListRemove(1)
  feedback.dialogs[0]!.answer('confirm')
  await settled()
  expect(page).toMatchObject({ overpaid: 79.2, payments: { paid: 101.2 } })
  void page.save('submit')
  await settled()
  expect(feedback.dialogs).toMatchObject([{ title: '收款金额超出单据金额，确定提单吗?' }])
  expect(called('submit')).toEqual([])
})

// A case has the start of the expected question, the quantity of the line that is inserted last,
// and what has to happen to the page before. A quantity of 0 is enough to cause the second
// question.
it.each([
  ['收款金额超出单据金额', 1, (page: GoodsBillBase) => page.header.money1 = 500],
  ['以下商品数量为0', 0, () => {}],
  ['上次没有收到服务器的答复', 1, async (page: GoodsBillBase) => {
    await submit(page)
    // With NoAnswer it stays open whether the server has stored the bill, so the next save has to
    // ask. The pop takes the call from a copy, and it still counts as sent below.
    await called('submit').pop()!.fail(new NoAnswer())
  }],
])('a question of a save takes the place of the one about leaving: %s', async (question, mqty, prepare) => {
  const page = await saleOf(10)
  await prepare(page)
  // The last case has already sent the bill once, so the check at the end compares with this
  // number.
  const sent = called('submit').length
  // The price of this line is still on its way. It holds up the save, and the tap on back falls
  // into that time.
  page.onListInsert([{ ...cola, mqty }])
  await submit(page)
  void page.onBackClick()
  expect(feedback.dialogs).toMatchObject([{ title: '正在保存，确定退出吗?' }])
  await called('getgoodspricelist').at(-1)!.answer(prices(10))
  // The text may be in the title or in the content, so both are joined. The list of one entry
  // proves that the question about leaving is gone.
  expect(feedback.dialogs.map(({ title, content }) => title + content)).toEqual([expect.stringContaining(question)])
  await answerQuestion('confirm')
  // Confirming must continue the save with one more call. It must not be taken as an answer to the
  // question about leaving.
  expect(called('submit')).toHaveLength(sent + 1)
})

// Lines of 0 are normal on a return, where a part of the goods is kept. The question comes if no
// line has a quantity; one line with 1 is enough to pass.
it('asks before a return is posted without any quantity', async () => {
  const page = open(BillType.SaleReturn, { isreturn: 1 })
  page.list = [{ mqty: 0, gfullname: '可乐' }, { mqty: 0, gfullname: '茶' }]
  void page.postValidate()
  await settled()
  expect(feedback.dialogs[0]).toMatchObject({ content: '1.可乐\n2.茶' })
  page.list[0]!.mqty = 1
  expect(await page.postValidate()).toBe(true)
})

it('names the scanned code if no product has it', async () => {
  open().onScanned('690')
  await settled()
  await called('SearchGoodsByBarcodes')[0]!.answer([])
  expect(feedback.notice.text).toBe('没找到商品 690')
})

// Both rows are the same product and differ in deal1id alone. Neither may be added by chance, so
// the list stays empty and the selector gets the code.
it('lets the operator choose if several products have the scanned code', async () => {
  const page = open()
  const openSelector = vi.spyOn(page, 'openSelector').mockReturnValue()
  page.onScanned('690')
  await settled()
  await called('SearchGoodsByBarcodes')[0]!.answer([{ ...cola, deal1id: 1 }, { ...cola, deal1id: 2 }])
  expect(page.list).toEqual([])
  expect(openSelector).toHaveBeenCalledWith('scangoods', { barcode: '690' }, expect.any(Function))
})

// The save waits for the search, as the product might belong to the bill. Once the operator has to
// choose, the content is open again and the save must not go on without it.
it('ends a save that waits for a scanned code if the operator has to choose its product', async () => {
  const page = await saleOf(10)
  vi.spyOn(page, 'openSelector').mockReturnValue()
  page.onScanned('690')
  void page.save('draft')
  await settled()
  await called('SearchGoodsByBarcodes')[0]!.answer([{ ...cola, deal1id: 1 }, { ...cola, deal1id: 2 }])
  expect(called('save')).toEqual([])
})

it('asks for another scan if the selector for the code before covers the bill', async () => {
  const page = open()
  // Stands for a page that another one covers. A second selector can't be opened then, so the
  // operator is told which code to scan again.
  vi.spyOn(page, 'onDisplay', 'get').mockReturnValue(false)
  page.onScanned('690')
  await settled()
  await called('SearchGoodsByBarcodes')[0]!.answer([{ ...cola, deal1id: 1 }, { ...cola, deal1id: 2 }])
  expect(feedback.notice.text).toBe('690 有多种规格，请重新扫描')
})

it('adds no scanned products to a bill that was made from an order', () => {
  open(BillType.Delivery).onScanned('690')
  expect(calls).toEqual([])
})

// On a sale, a single line of 0 is enough for the question, even beside lines that have a
// quantity. A return asks only if none has one.
it('asks before lines without a quantity are posted', async () => {
  const page = open()
  page.onListInsert([{ ...cola, mqty: 0 }])
  await called('getgoodspricelist')[0]!.answer(prices(10))
  void page.save('submit')
  await settled()
  expect(feedback.dialogs).toMatchObject([{ title: '以下商品数量为0，确定提单吗?', content: '1.可乐' }])
  expect(called('submit')).toEqual([])
})

describe('prices', () => {
  it('are awaited before the bill is sent', async () => {
    const page = open()
    page.onListInsert([cola, cola])
    // The quantities count at once, 2 + 2, while the amount stays 0 until there are prices.
    expect(page.header).toMatchObject({ outqty: 4, billmoney: 0 })
    void page.save('submit')
    await settled()
    expect(called('submit')).toEqual([])
    await called('getgoodspricelist')[0]!.answer(prices(10))
    // One answer serves both lines, as they are the same product and unit: 4 × 10 is 40. The
    // second line is matched by an empty object, which checks only that it is there.
    expect(called('submit')).toMatchObject([{ data: { header: { billmoney: 40, billarap: 40 }, body0: { datasource: [{ qty: 24, mprice: 10 }, {}] } } }])
  })

  // Prices fetched by the save itself change a total that the operator hasn't seen yet. The save
  // therefore stops after them and leaves it to the operator to send the bill.
  it('that failed to load are asked for again by a save, which ends there: the next one stores the total that was seen', async () => {
    const page = open()
    page.onListInsert([cola])
    void page.save('draft')
    await called('getgoodspricelist')[0]!.fail()
    expect(feedback.notice.text).toBe('获取商品价格失败，请核对单价')
    // This save asks for the prices again by itself. When they fail once more, it ends without a
    // question, because the line has no older price that could be stored.
    void page.save('draft')
    await settled()
    await called('getgoodspricelist')[1]!.fail()
    expect(feedback.dialogs).toEqual([])
    // The second of these taps comes while the price is on its way.
    await submit(page)
    await submit(page)
    // Both taps wait for this answer, and neither may send the bill. One dialog tells about the
    // new prices, however often the button was tapped.
    await called('getgoodspricelist')[2]!.answer(prices(10))
    expect([called('save'), called('submit')]).toEqual([[], []])
    expect(feedback.dialogs).toMatchObject([{ title: '商品价格已更新', content: '请核对金额后再次提交', showCancel: false }])
    await answerQuestion('confirm')
    await submit(page)
    // The total of 2 × 10 has been on the screen by now, so this save goes through.
    expect(called('submit')).toMatchObject([{ data: { header: { billmoney: 20 } } }])
  })

  // The discount is typed while the price is missing, so nothing shows it in the amount yet. A
  // price that comes later must be reduced by it: 2 × 10 at 80 % is 16. This also holds if a
  // change of customer failed in between.
  it.each([false, true])('that come late leave the line the discount that was typed: customer changed %s', async (changed) => {
    config.setErpCfg({ EnableSaleCutRate: true })
    const page = open()
    page.onListInsert([cola])
    await called('getgoodspricelist')[0]!.fail()
    page.onListItemEdit(0)
    page.editing.reCalcByDiscount(80, 100)
    page.onListItemEditOk()
    if (changed) await loseNewPrices(page)
    page.prices.reload()
    for (const call of called('getgoodspricelist')) await call.answer(prices(10))
    expect(page).toMatchObject({ list: [{ discount: 80 }], header: { billmoney: 16 }, prices: { missing: false } })
  })

  // The numbers are positions among the price calls; 0 belongs to the line that is there from the
  // start. The first number is the call that fails, the rest are answered after it. In the second
  // case the line inserted last loses its price, although discount and payment were typed before
  // it.
  it.each([
    ['their own', [1]],
    ['that of a later line', [2, 1]],
  ])('that fail drop a bill discount and a full payment that wait for them, and name both: %s', async (_, [lost, ...answered]) => {
    const page = await saleOf(30)
    page.onListInsert([cola])
    page.onCutoffTaxedMoneyChanged(5, 0)
    page.onMoney1CompleteClick()
    if (answered.length) page.onListInsert([cola])
    await called('getgoodspricelist')[lost!]!.fail()
    for (const at of answered) await called('getgoodspricelist')[at]!.answer(prices(10))
    // Both entries are named in one dialog. They must not be applied to a total that lacks a
    // price, so they fall back to 0 and have to be entered again.
    expect(feedback.dialogs).toMatchObject([{ content: '“优惠”、“全收”未生效，请重新录入' }])
    expect(page.header).toMatchObject({ cutofftaxedmoney: 0, money1: 0 })
  })

  // Call 0 brought the first price, call 1 failed after the change of customer, and call 2 is sent
  // by the save. The new price of 50 replaces 30, and the discount of 5, which was given on the
  // old total, ends.
  it('of a new customer that failed to load are asked for again by a save, which tells that they end the bill discount', async () => {
    const page = await saleOf(30)
    page.onCutoffTaxedMoneyChanged(5, 0)
    await loseNewPrices(page)
    await submit(page)
    await called('getgoodspricelist')[2]!.answer(prices(50))
    expect([called('submit'), page.header.billmoney]).toEqual([[], 50])
    expect(feedback.dialogs).toMatchObject([{ title: '商品价格已更新，整单优惠已清零' }])
  })

  // Unlike a line without a price, these lines have an amount that could be stored. The question
  // names it, and the bill goes to the new customer with the old 30 only after a yes. After a no,
  // the next save tries to load the prices again.
  it('of the earlier customer are stored only if the operator agrees, when the new ones keep failing', async () => {
    const page = await saleOf(30)
    await loseNewPrices(page)
    for (const answer of ['cancel', 'confirm'] as const) {
      await submit(page)
      await called('getgoodspricelist').at(-1)!.fail()
      expect([called('submit'), feedback.dialogs[0]?.content]).toEqual([[], expect.stringContaining('￥30')])
      await answerQuestion(answer)
    }
    expect(called('submit')).toMatchObject([{ data: { header: { did: 2, billmoney: 30 } } }])
  })

  it('that failed to replace others are not asked for again once the operator keeps the old ones for a third customer', async () => {
    const page = await saleOf(30)
    await loseNewPrices(page)
    page.onDidChanged({ did: 3 })
    await called('getartotal')[1]!.answer({})
    await answerQuestion('cancel')
    // Keeping the old prices is a decision and no failure, so the mark left by the second customer
    // has to go. Otherwise a save would load prices that the operator has just declined.
    expect(page.prices.missing).toBe(false)
    await submit(page)
    expect(called('submit')).toMatchObject([{ data: { header: { billmoney: 30 } } }])
  })

  it('that are loading leave the total provisional; a bill discount and a full payment wait for them', async () => {
    const page = await saleOf(30)
    page.onListInsert([cola])
    expect(page.prices).toMatchObject({ incomplete: true })
    expect(page.list.map(line => page.prices.lacks(line))).toEqual([false, true])
    // 40 is more than the 30 known so far and would be cut if it were applied now. With the price
    // that is coming, the total is 30 + 2 × 10 = 50, so the whole 40 fits. That leaves 10, which
    // the full payment then covers.
    page.onCutoffTaxedMoneyChanged(40, 0)
    page.onMoney1CompleteClick()
    void page.save('draft')
    await called('getgoodspricelist')[1]!.answer(prices(10))
    expect(page.prices.incomplete).toBe(false)
    expect(called('save')).toMatchObject([{ data: { header: { cutofftaxedmoney: 40, billmoney: 10, money1: 10 } } }])
  })

  it('that failed to load can be typed or loaded again', async () => {
    config.setErpCfg({ EnableSaleTaxRate: true, SaleTaxRate: 13 })
    const page = open()
    page.onListInsert([{ ...cola, mqty: 3 }, cola])
    await called('getgoodspricelist')[0]!.fail()
    page.onListItemEdit(0)
    page.editing.reCalcByMPrice(10, 0)
    page.onListItemEditOk()
    // 3 × 10 and 13 % tax make 33.9. The second line still has no price, so the page keeps
    // counting prices as missing.
    expect(page).toMatchObject({ header: { billmoney: 33.9 }, prices: { missing: true } })
    page.prices.reload()
    // The reload asks for one product entry. The typed price of the first line stays at 10 when
    // the answer brings 5 for the second.
    expect(called('getgoodspricelist')[1]).toMatchObject({ data: { goods: [{ gid: 7 }] } })
    await called('getgoodspricelist')[1]!.answer(prices(5))
    expect(page).toMatchObject({ list: [{ mprice: 10 }, { mprice: 5 }], prices: { missing: false } })
  })

  it('that failed to load can be typed as 0, but are not 0 because a gift was ticked and unticked', async () => {
    const page = open(BillType.Purchase)
    page.onListInsert([cola])
    await called('getgoodspricelist')[0]!.fail()
    page.onListItemEdit(0)
    // A gift has a price of 0, and unticking it leaves 0 as there was no price before. The amount
    // looks the same as with a typed 0, so the page has to remember whether somebody entered it.
    page.editing.onGiftChange(true)
    page.editing.onGiftChange(false)
    page.onListItemEditOk()
    expect(page.prices.incomplete).toBe(true)
    page.onListItemEdit(0)
    // This time the 0 comes through the keyboard, like a price that the operator types. It then
    // counts as a price, and the save sends it without loading any.
    page.openKeyboard({}, page.editItemCopy, 'mprice', (value, old) => page.editing.reCalcByMPrice(value, old))
    page.onKeyboardInputChange(0)
    page.onListItemEditOk()
    void page.save('draft')
    await settled()
    expect(called('save')).toMatchObject([{ data: { body0: { datasource: [{ mprice: 0 }] } } }])
  })

  it('of a new customer also serve lines whose prices had failed to load', async () => {
    const page = open()
    page.onListInsert([cola])
    await called('getgoodspricelist')[0]!.fail()
    page.onDidChanged({ did: 2 })
    await vi.waitFor(() => expect(feedback.dialogs).toHaveLength(1))
    feedback.dialogs[0]!.answer('confirm')
    await settled()
    // The one request for the new customer covers the line that never got a price, so nothing is
    // missing afterwards.
    await called('getgoodspricelist')[1]!.answer(prices(10))
    expect(page.prices).toMatchObject({ incomplete: false, missing: false })
  })

  it('that were to replace others are dropped when the customer changes again', async () => {
    const page = await saleOf(10)
    for (const [did, answer] of [[2, 'confirm'], [3, 'cancel']] as const) {
      page.onDidChanged({ did })
      await vi.waitFor(() => expect(feedback.dialogs).toHaveLength(1))
      feedback.dialogs[0]!.answer(answer)
      await settled()
    }
    // Call 1 was sent for customer 2, whose prices were wanted. For customer 3 the operator keeps
    // the old ones, so this late answer must change nothing and must lead to no further request.
    await called('getgoodspricelist')[1]!.answer(prices(50))
    expect(called('getgoodspricelist')).toHaveLength(2)
    expect(page.list[0]!.mprice).toBe(10)
  })

  it('and balances of an earlier customer are not used', async () => {
    const page = open()
    page.onListInsert([cola])
    page.onDidChanged({ did: 2, fullname: 'B' })
    page.onDidChanged({ did: 3, fullname: 'C' })
    // The answers come in the wrong order: first that for customer 3, then the older one for
    // customer 2, which must be ignored.
    await called('getartotal')[1]!.answer({ total: 300 })
    await called('getartotal')[0]!.answer({ total: 200 })
    // These prices were asked for before the customer changed. The page doesn't use them and takes
    // those for customer 3 instead: 300 + 2 × 11 is 322.
    await called('getgoodspricelist')[0]!.answer(prices(10))
    expect(called('getgoodspricelist')[1]).toMatchObject({ data: { did: 3 } })
    await called('getgoodspricelist')[1]!.answer(prices(11))
    expect(page).toMatchObject({ newArap: 322, list: [{ mprice: 11 }] })

    page.onDidChanged({})
    expect(page).toMatchObject({ header: { did: 0, oldarap: 0, creditlimit: 0 }, balance: { state: 'none' } })
  })

  it('of another customer are offered before the bill is sent, and end the bill discount', async () => {
    const page = await saleOf(30, 70)
    page.onCutoffTaxedMoneyChanged(10, 0)
    expect(page.header.billmoney).toBe(90)
    page.onDidChanged({ did: 2 })
    // Tapped while the change of customer is still being worked through. The save waits for the
    // balance, for the answer to the question and for the new prices.
    void page.save('submit')
    await called('getartotal')[0]!.answer({})
    await vi.waitFor(() => expect(feedback.dialogs[0]?.content).toBe('往来单位已改变,是否替换商品当前单价?'))
    feedback.dialogs[0]!.answer('confirm')
    await settled()
    expect(called('submit')).toEqual([])
    await called('getgoodspricelist').at(-1)!.answer(prices(50))
    // The operator has agreed to these prices, so the waiting save goes on with them and sends 50
    // + 50. The discount of 10 belonged to the old total of 100 and is gone.
    expect(called('submit')).toMatchObject([{ data: { header: { billmoney: 100 } } }])
    expect(page.header).toMatchObject({ billmoney: 100, cutofftaxedmoney: 0 })
    expect(page.list[0]).toMatchObject({ taxedmoney: 50, cutofftaxedmoney: 0 })
  })

  // The answer also has a prebuyprice of 6. A purchase falls back to it when the price is 0, while
  // a sale keeps the 0.
  it.each([[BillType.Purchase, 6], [BillType.Sale, 0]] as const)('of 0 are replaced by the preset purchase price, on purchases only: bill type %i', async (billtype, price) => {
    expect((await withLines(billtype, 0)).list[0]!.mprice).toBe(price)
  })
})

it('doesn\'t take a balance that failed to load for 0', async () => {
  const page = await saleOf(10)
  page.onDidChanged({ did: 2 })
  await called('getartotal')[0]!.fail()
  expect(page.balance.state).toBe('failed')
  // The balances are sent as undefined, not as 0, since 0 would state that nothing is owed. The
  // amount of the bill itself is known without them.
  expect(page.getDataForSave().header).toMatchObject({ oldarap: undefined, newarap: undefined, billarap: 10 })
  page.balance.load()
  await called('getartotal')[1]!.answer({ total: 30 })
  expect(page).toMatchObject({ balance: { state: 'there' }, newArap: 40 })
})

it('shows and sends no balance, store or fees that a stored return lacks', async () => {
  // A default store is configured on purpose. It is meant for new bills and must not fill the gap
  // in a stored one.
  config.setErpCfg({ defaultsid: 8, defaultsfullname: '总仓' })
  const page = opened = openedPage(SaleReturns)
  page.loadDataSuccess({ billtype: BillType.SaleReturn, header: { ...newHeader(BillType.SaleReturn), billid: 3, did: 1, sinid: null, oldarap: null } as never, body0: { datasource: [] } })
  expect(page.balance.state).toBe('none')
  expect([page.getStoreid(), page.getStoreName()]).toEqual([0, ''])
  const { header } = page.getDataForSave()
  expect([header.newarap, header.newprearap, header.feecarrier]).toEqual([undefined, undefined, undefined])
})

it('doesn\'t take a balance for 0 that the service left out of a prepared return', () => {
  const page = opened = openedPage(SaleReturns, { isReturnByBill: true, header: { isreturn: 1, did: 1 }, list: [] })
  // The header has no oldarap. A new balance calculated from 0 would look like a real one, so
  // there is none at all.
  expect(page).toMatchObject({ balance: { state: 'none' }, newArap: undefined })
})

it('keeps the store that was chosen while the customer\'s details were loading', async () => {
  const page = open()
  page.onDropdownDidChanged({ id: 2 })
  page.onSidChanged({ sid: 6, fullname: '三仓' })
  // The customer's default store 8 arrives after store 6 was chosen by hand. The customer is taken
  // over, the store isn't.
  await called('getdealerinfoforapp')[0]!.answer({ did: 2, sid: 8, sfullname: '二仓' })
  expect(page.header).toMatchObject({ did: 2, soutid: 6 })
})

it('shows the stock of the store that was chosen last, and keeps the costs if the stock fails to load', async () => {
  const page = await saleOf(10)
  Object.assign(page.list[0]!, { real_qty: 40, costprice: 4 })
  page.onSidChanged({ sid: 6 })
  // The figure of the old store is cleared at once, so it isn't shown for the new one while the
  // answer is on its way.
  expect(page.list[0]!.real_qty).toBeUndefined()
  await called('getqtylistbygoods')[0]!.answer({ '7_0_0_2': { real_qty: 3 } })
  expect(page.list[0]!.real_qty).toBe(3)
  page.onSidChanged({ sid: 8 })
  // The stock may come as realqty instead of real_qty, and both end up in the same field of the
  // line.
  await called('getqtylistbygoods')[1]!.answer({ '7_0_0_2': { realqty: 5 } })
  expect(page.list[0]!.real_qty).toBe(5)
  page.onSidChanged({ sid: 7 })
  // Only the stock is lost by this failure. The cost price stays, and the save below isn't held
  // up.
  await called('getqtylistbygoods')[2]!.fail()
  expect(page.list[0]!.costprice).toBe(4)
  void page.save('draft')
  await settled()
  expect(called('save')).toHaveLength(1)
})

it('moves the bill and its lines to the default store of a chosen customer', async () => {
  const page = await saleOf(10)
  page.onDidChanged({ did: 2, sid: 8, sfullname: '二仓' })
  expect(page.header).toMatchObject({ soutid: 8, soutfullname: '二仓' })
  expect(page.list[0]).toMatchObject({ sid: 8, sfullname: '二仓' })
  // The customer's details came while a line was being edited.
  page.onListItemEdit(0)
  // The copy being edited was made with store 8. Accepting it must not bring that store back into
  // the line.
  page.onSidChanged({ sid: 0, fullname: '' })
  page.editing.reCalcByMqty(3, 1)
  page.onListItemEditOk()
  expect(page.list[0]).toMatchObject({ sid: 0, sfullname: '' })
})

describe('the bill discount', () => {
  it('never exceeds what the goods cost, whoever bears the fees', async () => {
    const page = await saleOf(60, 40)
    // The seller bears the fee of 20, so it isn't part of what the buyer pays. The limit is
    // therefore 60 + 40 = 100, and a discount of 120 is cut to that.
    Object.assign(page.header, { feecarrier: 0, feemoney: 20, cutofftaxedmoney: 120 })
    page.onCutoffTaxedMoneyChanged(120, 0)
    expect(page.header).toMatchObject({ cutofftaxedmoney: 100, billmoney: 0 })
  })

  it('leaves a line as it was when it is taken back, also if a coupon had paid for a part', async () => {
    const page = await saleOf(200)
    // A coupon of 5 has already lowered the taxed amount from 200 to 195. The price typed below
    // sets a new amount of 190, to which the line must return.
    Object.assign(page.list[0]!, { couponmoney: 5, taxedmoney: 195 })
    page.onListItemEdit(0)
    page.editing.reCalcByMPrice(190, 200)
    page.onListItemEditOk()
    page.onCutoffTaxedMoneyChanged(10, 0)
    page.onCutoffTaxedMoneyChanged(0, 10)
    // The second round shows an error that builds up with each discount given and taken back.
    page.onCutoffTaxedMoneyChanged(10, 0)
    page.onCutoffTaxedMoneyChanged(0, 10)
    expect(page.header.billmoney).toBe(190)
  })

  it.each([true, false])('ends when the full price is typed as the subtotal of a line: line discounts %s', async (EnableSaleCutRate) => {
    config.setErpCfg({ EnableSaleCutRate })
    const page = await saleOf(112.86, 40)
    page.onCutoffTaxedMoneyChanged(11.61, 0)
    page.onListItemEdit(0)
    // 112.86 is what the line cost before its share of the bill discount was taken off, so price
    // and line discount come out as they were. It is still a change, and the bill discount has to
    // end in either way of calculating.
    page.editing.reCalcByDiscountMoney(112.86, page.editItemCopy.discountmoney)
    page.onListItemEditOk()
    expect(page.header).toMatchObject({ billmoney: 152.86, cutofftaxedmoney: 0 })
  })

  it('ends when a line is changed or removed, but not when a line gets a remark', async () => {
    const page = await saleOf(60, 40)
    page.onCutoffTaxedMoneyChanged(10, 0)
    page.onListItemEdit(0)
    // Marks the copy as changed without touching a figure. The bill discount depends on the
    // amounts, so a remark must leave it alone.
    Object.assign(page.editItemCopy, { remark: '送货上门', _isChanged: true })
    page.onListItemEditOk()
    expect(page).toMatchObject({ header: { billmoney: 90, cutofftaxedmoney: 10 }, list: [{ remark: '送货上门' }, {}] })

    page.onListItemEdit(0)
    page.editing.reCalcByMqty(2, 1)
    // The editor works on a copy, so the bill keeps its 90 until the line is accepted. Then it is
    // 2 × 60 + 40 = 160, without the discount.
    expect(page.header.billmoney).toBe(90)
    page.onListItemEditOk()
    expect(page.header).toMatchObject({ billmoney: 160, cutofftaxedmoney: 0 })
    expect(feedback.notice.text).toContain('优惠已清零')

    page.onCutoffTaxedMoneyChanged(10, 0)
    void page.onListRemove(0)
    feedback.dialogs[0]!.answer('confirm')
    await settled()
    expect(page.header).toMatchObject({ billmoney: 40, cutofftaxedmoney: 0 })
  })
})

it('gives back what was paid, whatever part of a discounted sale is returned', async () => {
  const page = await saleOf(60, 40)
  page.header.isreturn = 1
  // Three pieces at 20 were sold with 6 off, so 54 were paid. The second line has 36 paid and 4
  // off.
  Object.assign(page.list[0]!, { mqty: 3, mprice: 20, totalmoney: 60, discountmoney1: 60, discountmoney: 54, taxedmoney: 54, cutofftaxedmoney: 6 })
  Object.assign(page.list[1]!, { discountmoney: 36, taxedmoney: 36, cutofftaxedmoney: 4 })
  const change = (quantity: number) => {
    page.onListItemEdit(0)
    page.editing.reCalcByMqty(quantity, page.list[0]!.mqty)
    page.onListItemEditOk()
    return [page.header.billmoney, page.header.cutofftaxedmoney]
  }
  // One piece of three gives back 54 / 3 = 18 and carries 2 of the discount; with the second line
  // that makes 54 and 6.
  expect(change(1)).toEqual([54, 6])
  expect(change(0)).toEqual([36, 4])
  // The way back leads through 0, where the line itself no longer shows what was paid. The share
  // must be found again all the same: 54 + 36 and 6 + 4.
  expect(change(3)).toEqual([90, 10])

  page.onListItemEdit(0)
  // A typed price replaces what was paid. The line then counts 3 × 10 without its share, and the
  // second line still brings 36 and 4.
  page.editing.reCalcByMPrice(10, 20)
  page.onListItemEditOk()
  expect(page.header).toMatchObject({ billmoney: 66, cutofftaxedmoney: 4 })
})

// 108.5 / 128 is 0.8477 and rounds to the old price of 0.85, which would make 108.8 again. In the
// second case 19999.5 of 20000 is 99.9975 %, which rounds to the old discount. The typed amount
// must win over both.
it.each([
  ['rounds to the old price', 128, 0.85, 108.8, 108.5, false],
  ['rounds to the old discount', 1, 20_000, 20_000, 19_999.5, true],
  ['is 0', 9, 12.54, 112.86, 0, true],
])('gives back the amount that was typed, also if it %s', (_, mqty, mprice, money, typed, EnableSaleCutRate) => {
  config.setErpCfg({ PricePrecision: 2, EnableSaleCutRate })
  const page = open(BillType.SaleReturn, { isreturn: 1 })
  page.list = [{ mqty, mprice, discount: 100, totalmoney: money, discountmoney1: money, discountmoney: money, taxedmoney: money }]
  const edit = (run: () => void) => {
    page.onListItemEdit(0)
    run()
    page.onListItemEditOk()
    return page.header.billmoney
  }
  expect(edit(() => page.editing.reCalcByDiscountMoney(typed, money))).toBe(typed)
  // Accepting a remark must not calculate the amount again from the rounded price or discount.
  expect(edit(() => Object.assign(page.editItemCopy, { remark: '抹零', _isChanged: true }))).toBe(typed)
  if (!typed) {
    // The draft is opened again, and the line refunded after all.
    page.list = [{ ...page.list[0] }]
    expect(edit(() => page.editing.reCalcByDiscount(100, 0))).toBe(money)
    return
  }
  // A quantity that is changed later counts again.
  expect(edit(() => page.editing.reCalcByMqty(mqty * 2, mqty))).toBe(money * 2)
})

// 1000 × 0.03 would be 30, yet the line cost 25, so half of it gives back 12.5. In the second case
// 1.36 / 3 × 2 is 0.91, while 0.8 with 13 % tax would be only 0.90. The paid amount counts, not
// the price.
it.each([
  ['an amount that its price has rounded', { mqty: 1000, mprice: 0.03, discount: 100, totalmoney: 25, discountmoney1: 25, discountmoney: 25, taxedmoney: 25 }, 500, 12.5],
  ['tax', { mqty: 3, mprice: 0.4, tax: 13, totalmoney: 1.2, discountmoney1: 1.2, discountmoney: 1.2, taxedmoney: 1.36 }, 2, 0.91],
])('shows no discount that nobody gave when a part is returned: %s', (_, line, quantity, billmoney) => {
  config.setErpCfg({ PricePrecision: 2 })
  const page = open(BillType.SaleReturn, { isreturn: 1 })
  page.list = [line]
  page.onListItemEdit(0)
  page.editing.reCalcByMqty(quantity, line.mqty)
  page.onListItemEditOk()
  const { discountmoney } = page.header
  // The amounts before and after the discounts must be equal. A total calculated from the rounded
  // price would differ and look like a discount.
  expect(page.header).toMatchObject({ billmoney, totalmoney: discountmoney, discountmoney1: discountmoney })
})

it('removes only one line if two taps ask to remove it', async () => {
  const page = await saleOf(60, 40)
  // Both questions are asked before one is answered, and both mean the line of 60. After its
  // removal the line of 40 is at position 0, and the second yes must not take it.
  const removals = [page.onListRemove(0), page.onListRemove(0)]
  for (const _ of removals) feedback.dialogs[0]!.answer('confirm')
  await Promise.all(removals)
  expect(page.header.billmoney).toBe(40)
})

describe('the line editor', () => {
  it('changes the price by a typed subtotal, or the discount if the company uses line discounts', async () => {
    const page = await saleOf(100)
    page.onListItemEdit(0)
    page.editing.reCalcByDiscountMoney(80, 100)
    expect(page.editItemCopy).toMatchObject({ mprice: 80, discount: 100 })
    config.setErpCfg({ EnableSaleCutRate: true })
    // The edit before wasn't accepted, so this copy starts again from a price of 100.
    page.onListItemEdit(0)
    page.editing.reCalcByDiscountMoney(80, 100)
    expect(page.editItemCopy).toMatchObject({ mprice: 100, discount: 80 })
    page.onListItemEditOk()
    // An older line keeps its discount when the company no longer uses line discounts.
    config.setErpCfg({})
    page.onListItemEdit(0)
    page.editing.reCalcByDiscountMoney(99, 80)
    expect(page.editItemCopy).toMatchObject({ mprice: 100, discountmoney: 99, taxedmoney: 99 })
    // After a 0 the discount can't tell any more that the line had one. The price must still stay
    // at 100 when 98 is typed next.
    page.editing.reCalcByDiscountMoney(0, 99)
    page.editing.reCalcByDiscountMoney(98, 0)
    expect(page.editItemCopy).toMatchObject({ mprice: 100, taxedmoney: 98 })
  })

  it('taxes an amount that is typed before quantity and price', async () => {
    config.setErpCfg({ EnableSaleTaxRate: true, SaleTaxRate: 13 })
    const page = open()
    page.onListInsert([{ ...cola, mqty: 0 }])
    // The answer has no price list, so the line stays without a price as well as without a
    // quantity, and the amount has nothing to be divided by.
    await called('getgoodspricelist')[0]!.answer({})
    page.onListItemEdit(0)
    page.editing.reCalcByDiscountMoney(100, 0)
    page.onListItemEditOk()
    expect(page.list[0]).toMatchObject({ taxedmoney: 113, taxmoney: 13, discountmoney: 100 })
  })

  it('rounds a typed quantity as the company has set it', async () => {
    config.setErpCfg({ QtyPrecision: 0 })
    const page = await saleOf(100)
    page.onListItemEdit(0)
    page.openKeyboard({ type: 'qty' }, page.editItemCopy, 'mqty', (value, old) => page.editing.reCalcByMqty(value, old))
    page.onKeyboardInputChange(2.55)
    // The amount follows the rounded quantity: 3 × 100 and not 255.
    expect(page.editItemCopy).toMatchObject({ mqty: 3, totalmoney: 300 })
  })

  it('turns a line into a gift and back, with its old price', async () => {
    const page = await saleOf(100)
    page.onListItemEdit(0)
    page.editing.onGiftChange(true)
    expect(page.editItemCopy).toMatchObject({ isgift: 1, mprice: 0, taxedmoney: 0 })
    page.editing.onGiftChange(false)
    expect(page.editItemCopy).toMatchObject({ isgift: 0, mprice: 100, taxedmoney: 100 })
  })

  it('warns of a negative quantity', async () => {
    const page = await saleOf(100)
    page.onListItemEdit(0)
    page.editing.reCalcByMqty(-2, 1)
    expect(feedback.notice.text).toBe('数量必须为正数')
    // The notice is only a warning. The line is calculated with the negative quantity all the
    // same.
    expect(page.editItemCopy.totalmoney).toBe(-200)
  })
})

// A sale raises the balance of 30 by its 100, a return lowers it. With 30 paid in the first field,
// completing the second adds the remaining 70, and the balance is back at 30.
it.each([
  [BillType.Sale, 100, 130],
  [BillType.SaleReturn, -100, -70],
] as const)('adds the unpaid amount to the dealer\'s balance: bill type %i', async (billtype, billArap, newArap) => {
  const page = await withLines(billtype, 100)
  page.header.oldarap = 30
  expect(page).toMatchObject({ billArap, newArap })
  page.header.money1 = 30
  page.onMoney2CompleteClick()
  expect(page).toMatchObject({ billArap: 0, newArap: 30, header: { money2: 70 } })
  // Too much is paid now. The typed amount stays, and the surplus doesn't move the balance.
  page.header.money1 = 500
  page.onMoney1CompleteClick()
  expect(page).toMatchObject({ newArap: 30, header: { money1: 500 } })
})

// The first case lacks both customer and store and expects the customer, so the order of the
// questions counts. In the last one the header is complete and only the lines are missing.
it.each([
  [BillType.Sale, { did: 0, soutid: 0 }, '请录入客户!'],
  [BillType.GoodsReceipt, { did: 0 }, '请录入供应商!'],
  [BillType.PurchaseReturn, { soutid: 0 }, '请录入仓库!'],
  [BillType.SaleReturn, { cid: 0 }, '请录入经手人'],
  [BillType.SaleReturn, {}, '请录入商品!'],
] as const)('asks for what is missing: bill type %i, %j', async (billtype, header, text) => {
  await open(billtype, header).save('draft')
  expect(feedback.notice.text).toBe(text)
  expect(called('save')).toEqual([])
})

describe('a refusal', () => {
  // The names of the refused lines come from the server. The one with a tag shows that the dialog
  // gets them as plain text, unchanged.
  const refusal = (type: string) => new ApiResult(type, '', { header: { billid: 77 }, body0: [{ gfullname: '<b>可乐' }, { gfullname: '茶' }] }, '', true)

  // The second attempt carries a flag that fits the kind of refusal. In the zeroprice_error case
  // it also takes over the billid 77 from the refusal, while in the other the billid stays 0.
  it.each([
    [BillType.Sale, 'saleprice_error', { salepricecontinue: 1, billid: 0 }],
    [BillType.SaleReturn, 'zeroprice_error', { zeropricecontinue: 1, billid: 77 }],
  ] as const)('can be overruled: bill type %i, %s', async (billtype, type, header) => {
    const page = await withLines(billtype, 1)
    void page.save('post')
    await settled()
    await called('post')[0]!.fail(refusal(type))
    expect(feedback.dialogs[0]).toMatchObject({ content: '1.<b>可乐\n2.茶' })
    feedback.dialogs[0]!.answer('confirm')
    await settled()
    expect(called('post')[1]).toMatchObject({ data: { header } })
  })

  it('for lack of stock ends the save', async () => {
    const page = await saleOf(1)
    void page.save('submit')
    await settled()
    await called('submit')[0]!.fail(refusal('negative_stock_error'))
    // Without a cancel button there is nothing to decide: the stock can't be overruled here.
    // Confirming just closes the dialog and must leave the page free for another save.
    expect(feedback.dialogs).toMatchObject([{ title: 'negative_stock_error:账面库存不足', content: '1.<b>可乐\n2.茶', showCancel: false }])
    feedback.dialogs[0]!.answer('confirm')
    await settled()
    expect(page.busy).toBe(false)
  })
})

it('opens no return if the service sends no header for it', async () => {
  const page = open(BillType.Sale, { billid: 4 })
  const openView = vi.spyOn(page, 'openView').mockReturnValue()
  page.followUps.goToGoodsReturns()
  await called('createreturnbill')[0]!.answer({})
  expect([openView.mock.calls.length, feedback.notice.text]).toEqual([0, '生成退货数据失败!'])
})

// Settled by order, the payment uses jremain; otherwise it uses jremain_account, which is 3 and
// becomes negative for the return.
it.each([[true, 8], [false, -3]])('opens a payment for what the server says is still open: settled by order %s', async (ArapSettleByOrder, jremain) => {
  config.setErpCfg({ ArapSettleByOrder })
  const page = open(ArapSettleByOrder ? BillType.Sale : BillType.SaleReturn, { billid: 4, billmoney: 9, jremain: 9, jremain_account: 9 })
  const openView = vi.spyOn(page, 'openView').mockReturnValue()
  // The server's figures differ from the 9 that the page still has. The payment must open with the
  // fresh ones.
  const header = { ...page.header, jremain: 8, jremain_account: 3 }
  page.followUps.goToPayCustomer()
  await called('getfulldata').at(-1)!.answer({ header })
  expect(openView).toHaveBeenCalledWith('paybycustomer', expect.objectContaining({
    list: [expect.objectContaining({ frombillid: 4, jremain, totalmoney: jremain, billmoney: ArapSettleByOrder ? 9 : -9 })],
  }))

  page.followUps.goToPayCustomer()
  await called('getfulldata').at(-1)!.answer({ header: { ...header, jremain: 0, jremain_account: 0 } })
  // Nothing is left to pay, so the count stays at the one view opened before.
  expect([openView.mock.calls.length, feedback.notice.text]).toEqual([1, '该单据已结清'])
})
