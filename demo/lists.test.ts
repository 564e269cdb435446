// @vitest-environment node
import { expect, test } from 'vitest'
import { sumMoney, toMoney } from './money'
import { Cost, CustomerPayment, Income, Sale, SaleReturn } from './records/bills'
import { must, useBillDesk } from './testing/billdesk'

const desk = useBillDesk()

/**
 * Limits both the date and the modification date of bills to one month. Tests that need the whole
 * history pass an empty start date.
 */
const month = { begindate: '2026-12-01', enddate: '2026-12-31', beginmodifydate: '2026-12-01', endmodifydate: '2026-12-31' }

/**
 * The later spreads win, so a test can replace the dates as well as the page size of 20.
 */
const report = (pageid: string, condition: object = {}, paging: object = {}) =>
  desk.report(pageid, { ...month, ...condition }, { pagerow: 20, ...paging })

// Posts a bill, changes it and deletes it, and compares the accounts with their starting amounts
// after each step, so the amounts already in the accounts don't matter.
test('a cost bill takes money from its accounts; changing or deleting it corrects them', async () => {
  const [cash, bank] = [5, 8]
  const fee = desk.company.accounts.find(({ fullname }) => fullname === '运输费')!.aid
  const before = [await desk.held(cash), await desk.held(bank)] as const
  // `more` is spread last, so a change can replace `billid` 0 with the id of the posted bill.
  const document = (totalmoney: number, more: object) => ({
    billtype: Cost, header: { billid: 0, cid: 1, billmoney: totalmoney, taxedmoney: totalmoney, ...more }, body0: { datasource: [{ aid: fee, totalmoney }] },
  })
  const post = (verb: string, payload: object) => must(desk.bill(verb, payload))
  const paid = { money1: 30.1, aid1: cash, money2: 20.2, aid2: bank }
  // 30 + 20.2 is 50.2, not 50.3: payments that don't add up to the bill are refused. The check of
  // both accounts below would also show if this attempt had taken money.
  expect((await desk.bill('post', document(50.3, { ...paid, money1: 30 }))).type).toBe('error')
  const { billid } = await post('post', document(50.3, paid))
  // A plain difference like `before[0] - 30.1` can carry a binary rounding error, so the expected
  // amounts go through `toMoney`.
  expect([await desk.held(cash), await desk.held(bank)]).toEqual([toMoney(before[0] - 30.1), toMoney(before[1] - 20.2)])
  // The flow shows only the part of the bill that this account paid, 20.2 of 50.3.
  const flow = await report('finance_foundsflow', { billtypes: '10008', flowtype: '1', keywords: '微信' })
  expect(flow.datasource[0]).toMatchObject({ billid, totalj: 0, totald: 20.2 })

  // The changed bill names the cash account alone, so the other account has to get its 20.2 back,
  // and cash is down by 10 instead of 30.1.
  await post('modifybilltf', document(10, { billid, money1: 10, aid1: cash }))
  expect([await desk.held(cash), await desk.held(bank)]).toEqual([toMoney(before[0] - 10), before[1]])
  await post('deletebilltf', { billid, billtype: Cost })
  expect([await desk.held(cash), await desk.held(bank)]).toEqual(before)
})

test('a list of sales is paged and filtered, and its totals count all its rows', async () => {
  const all = await report('sale_history', {}, { pagerow: 1000 })
  // Pages count from 0, so page 1 with 20 rows holds the rows at 20 to 39 of the full list.
  const second = await report('sale_history', {}, { pagenumber: 1 })
  expect(second.datasource).toEqual(all.datasource.slice(20, 40))
  expect(second.sumdatasource).toEqual(all.sumdatasource)
  const sum = (rows: { taxedmoney: number }[]) => toMoney(rows.reduce((total, row) => total + row.taxedmoney, 0))
  expect(all.sumdatasource.taxedmoney).toBe(sum(all.datasource))

  type Row = { ifsettled: number, billtype: number, dfullname: string, taxedmoney: number }
  const { did, tnode } = desk.dealer('镇海利民五金交电')
  // Each case pairs a condition for the report with the same rule in plain code, applied to the
  // unfiltered list.
  for (const [condition, fits] of [
    [{ ifsettled: 0 }, (row: Row) => row.ifsettled === 0],
    [{ billtypes: String(SaleReturn) }, (row: Row) => row.billtype === SaleReturn && row.taxedmoney < 0],
    [{ did, dnode: tnode }, (row: Row) => row.dfullname === '镇海利民五金交电'],
  ] as const) {
    const { datasource, rowcount } = await report('sale_history', condition, { pagerow: 1000 })
    expect(datasource).toEqual(all.datasource.filter(fits))
    // Some rows but not all have to fit. Otherwise a filter that does nothing, or finds nothing,
    // could pass the comparison above.
    expect([rowcount > 0, rowcount < all.rowcount]).toEqual([true, true])
  }
})

test('all that went into and out of a store adds up to its stock', async () => {
  const { gid } = desk.goods('羊角锤')
  // The empty start date lets the list reach back to the beginning, as the sums equal the stock
  // only if no earlier movement is missing.
  const { sumdatasource, datasource } = await report('stock_status_detail', { gid, sid: '1', beginmodifydate: '' }, { pagerow: 1000 })
  const { realqty } = await desk.figures('海曙区老王五金店', '羊角锤')
  expect(sumdatasource.inqty - sumdatasource.outqty).toBe(realqty)
  // With the month's start date, what came before is summed up in one row at the end. The newest
  // row comes first, and its running quantity must still be the full stock.
  const december = await report('stock_status_detail', { gid, sid: '1' }, { pagerow: 1000 })
  expect(december.datasource[0].totalqty).toBe(realqty)
  expect(december.datasource.at(-1).billcode).toBe('此前余额')
  expect(datasource.at(-1).billcode).toBe('')
})

test('the fund flow of each account adds up to what it holds, and lists the receipts paid into it', async () => {
  for (const { aid, tnode, initotal } of desk.company.accounts.filter(({ bastype }) => bastype === 'bank')) {
    // The page has to be large enough for all rows, because the ids below are compared with the
    // whole flow and not with one page.
    const flow = await report('finance_foundsflow', { anode: tnode, beginmodifydate: '' }, { pagerow: 5000 })
    const { totalj, totald } = flow.sumdatasource
    // Opening amount plus what came in minus what went out.
    expect(toMoney(initotal + totalj - totald)).toBe(await desk.held(aid))

    type Row = { billid: number, billtype: number }
    const ids = (rows: Row[]) => rows.map(({ billid }) => billid)
    const receipts = await report('getskbill', { acctnode: tnode, status: '20', begindate: '' }, { pagerow: 5000 })
    // Comparing lists of ids checks the order too: both reports have to sort the receipts alike.
    expect(ids(receipts.datasource)).toEqual(ids(flow.datasource.filter(({ billtype }: Row) => billtype === CustomerPayment)))
  }
})

test('sales and purchases by category of products add up to those by bill, under each filter', async () => {
  const { did, tnode } = desk.dealer('镇海利民五金交电')
  // The top category has no `pnode` and is left out; with it, every product would be counted a
  // second time.
  const categories = desk.company.goods.filter(({ isparent, pnode }) => isparent && pnode).map(({ gid }) => gid)
  for (const [whole, detail, condition] of [
    ['sale_history', 'sale_detail', {}], ['sale_history', 'sale_detail', { did, dnode: tnode }], ['buy_history', 'buy_detail', {}],
  ] as const) {
    const { sumdatasource } = await report(whole, condition)
    // `toMatchObject` allows the detail report more totals than the list of bills has, but each
    // total of the bills must be there with the same value.
    expect((await report(detail, condition)).sumdatasource).toMatchObject(sumdatasource)
    const parts = await Promise.all(categories.map(gid => report(detail, { ...condition, gid: String(gid) })))
    for (const field of ['discountmoney', 'qty']) {
      // Sums of fractions can be off in the last binary digits, hence `toMoney` before the exact
      // comparison.
      expect(toMoney(parts.reduce((sum, part) => sum + part.sumdatasource[field], 0))).toBe(sumdatasource[field])
    }
  }
})

test('a deleted price trace leaves the list, and no other does', async () => {
  const { did, fullname } = desk.dealer('镇海利民五金交电')
  const traces = async () => (await must(desk.call('qx.erp.bll.bas.pricetrace.getlist',
    { conditionparam: { pricetype: 'sale', did }, reportparam: { pagerow: 1000 } }))).datasource
  // Takes the first trace as the one to delete; the rest, in the same order, is what the list must
  // show afterwards.
  const [first, ...others] = await traces()
  expect(first.dfullname).toBe(fullname)
  await must(desk.call('qx.erp.bll.bas.pricetrace.batchdelete', { selectedkids: first.id, pricetype: 'sale' }))
  expect(await traces()).toEqual(others)
})

// The stock of one store is corrected by 3, which has to show in the store's own figure as well as
// in the total over the stores.
test('an adjusted stock shows in every list, raises its alarm and is stored as a stock check', async () => {
  const { gid, units } = desk.goods('羊角锤')
  const stock = async () => (await report('stock_select', { gid })).datasource[0]
  const [row] = (await report('stock_allstatus', { gid, sid: '1' })).datasource
  const before = await stock()
  expect(row.realqty).toBe((await desk.figures('海曙区老王五金店', '羊角锤')).realqty)
  // The limit of 5 is set before the stock changes, so that the alarm expected below has something
  // to compare with.
  await must(desk.call('qx.erp.bll.cfg.stocklimitsettings.checkandsavestocklimit', { gid, deal1id: 0, deal2id: 0, sid: -1, unitrate: 1, upperlimit: '5', lowerlimit: '' }))

  // `paperqty` is what the books say and `realqty` what was counted; the difference of 3 is the
  // adjustment.
  await must(desk.call('qx.erp.bll.bill.billbllmanager.stockcheckwithsinglegood', {
    gid, sid: 1, uid: units[0]!.uid, deal1id: 0, deal2id: 0, realqty: row.realqty + 3, paperqty: row.realqty, costprice: '20.0338',
  }))
  const after = await stock()
  // The new cost price applies to the whole stock and not just to the 3 added pieces, so the value
  // is the full quantity times 20.0338.
  expect(after).toMatchObject({ realqty: before.realqty + 3, costprice: expect.closeTo(20.0338, 9), costmoney: toMoney((before.realqty + 3) * 20.0338) })
  expect((await desk.figures('海曙区老王五金店', '羊角锤')).realqty).toBe(row.realqty + 3)
  expect((await report('stock_alarm')).datasource).toMatchObject([{ gid, qty: after.realqty, alarmdesc: '高于上限5' }])
  expect((await report('getbill_in')).datasource[0]).toMatchObject({ remark: '库存调整', status: 20 })
  const { realqty, costmoney } = (await report('stock_select')).sumdatasource
  // Two reports that present the stock differently have to agree on its total quantity and value.
  expect((await report('kavrens_inventory_balance')).sumdatasource).toMatchObject({ realqty, costmoney })
})

// Account and product are both brought to zero, then deleted, and only then are the bills undone
// that had emptied them.
test('stock and money that come back after their product or account was deleted still count everywhere', async () => {
  const manager = (verb: string, bastype: string, data: object) => must(desk.call(`qx.erp.bll.bas.baseinfomanager.${verb}`, { bastype, data }))
  const { aid } = await manager('add', 'bank', { fullname: '备用金' })
  // Income of 50 and a cost of 50 leave the new account at 0. `Promise.all` keeps the order of its
  // input, so the second result is the cost bill whichever finishes first.
  const [, spent] = await Promise.all(([[Income, 'otherincome'], [Cost, 'fee']] as const).map(([billtype, bastype]) => {
    const line = { aid: desk.company.accounts.find(row => row.bastype === bastype && !row.isparent)!.aid, totalmoney: 50 }
    const header = { billid: 0, cid: 1, aid1: aid, money1: 50, taxedmoney: 50, billmoney: 50 }
    return must(desk.bill('post', { billtype, header, body0: { datasource: [line] } }))
  }))
  const { gid } = await manager('add', 'goods', {
    goodsinfo: { fullname: '雨鞋' }, goodsunit: [{ ...desk.goods('羊角锤').units[0], barcode: '' }], initstock: [{ sid: 1, sfullname: '总仓', initqty: 4 }],
  })
  desk.company.settings.EnableReceiveAndDeliveryByEnterprice = false
  // Sells all 4 pieces of the opening stock, so nothing is left when the product is deleted.
  const sold = await must(desk.bill('submit', desk.document(Sale, '海曙区老王五金店', [desk.line('雨鞋', 4, 100)])))

  await manager('setenable', 'goods', { gid, flag: '1' })
  await manager('setenable', 'bank', { aid, flag: '1' })
  // Cancelling the sale brings the 4 pieces back, and deleting the cost bill below returns its 50,
  // while the income of 50 stays.
  await must(desk.bill('canclebill', { ...sold, billtype: Sale }))
  await must(desk.bill('deletebilltf', { ...spent, billtype: Cost }))
  expect(await desk.held(aid)).toBe(50)
  expect((await report('stock_select', { gid })).sumdatasource.realqty).toBe(4)
})

test('a transfer between accounts moves its money once, and no more than the account holds', async () => {
  const { datasource: [from, to] } = await desk.report('finance_cash_bank')
  const transfer = (money: string, ainid = to.aid) => desk.bill('transfermoney', { aoutid: from.aid, ainid, money })
  // In turn: zero, a negative amount, exponent notation, less than a cent, 1 more than the account
  // holds, the same account on both sides, and an account that doesn't exist.
  for (const refused of [transfer('0'), transfer('-5'), transfer('1e3'), transfer('0.001'), transfer(`${from._total + 1}`), transfer('5', from.aid), transfer('5', 999)]) {
    expect((await refused).type).not.toBe('normal')
  }
  await must(transfer('80.35'))
  // Held now minus held before gives the change of each account. Exactly 80.35 also shows that
  // none of the refused transfers moved anything.
  expect(await Promise.all([from, to].map(async ({ aid, _total }) => sumMoney([await desk.held(aid), -_total])))).toEqual([-80.35, 80.35])
  const { call } = await desk.signIn('sales', 'xs123456')
  // The accounts and the amount are acceptable here, so what refuses the call is the missing power
  // of this operator.
  expect(await call('qx.erp.bll.bill.billbllmanager.transfermoney', { aoutid: from.aid, ainid: to.aid, money: '5' })).toMatchObject({ type: 'nopower_error' })
})
