/*
 * Checks the money side of bills, through the app's screens and against the demo's records: a
 * receipt over several bills and accounts, a cost bill that is changed after posting, a late
 * answer about a debt, and a sale paid from its own page. Two tests first post the bills they need
 * through the office helper. Changes in balances are compared in whole cents, so that fractions
 * cannot upset them.
 */
import type { Page } from '@playwright/test'
import { cents } from '../demo/money'
import { accountBalances } from '../demo/books/funds'
import { balances, openBills } from '../demo/books/arrears'
import { CustomerPayment, Sale, SaleReturn } from '../demo/records/billkinds'
import { button, type } from './support/controls'
import { dealer, office } from './support/office'
import { CUSTOMER } from './support/sale'
import { expect, signIn, test } from './support/test'

async function chooseDealer(page: Page, name: string) {
  await page.getByRole('button', { name: '往来单位' }).tap()
  await page.getByRole('searchbox').fill(name)
  await page.keyboard.press('Enter')
  await page.locator('.selector-item', { hasText: name }).tap()
}

/** Chooses an account in the open picker. */
async function chooseAccount(page: Page, name: string) {
  // Only the visible picker counts, as those opened before may still be in the page.
  await page.locator('.van-picker-column__item:visible', { hasText: name }).tap()
  await page.locator('.van-picker__confirm:visible').tap()
}

test('one receipt settles two sales and a return from two accounts; balances and fund flow follow to the cent', async ({ page, demo, baseURL }) => {
  const { company } = demo
  const { trade, fundFlow } = await office(baseURL!, company)
  const settled = [await trade(Sale, 120.35), await trade(Sale, 80.2), await trade(SaleReturn, 30.05)]
  const { did } = dealer(company, CUSTOMER)
  // Both snapshots are taken after the three bills and before the receipt, so that the differences
  // below come from the receipt alone.
  const owed = balances(company).get(did)!
  const held = accountBalances(company)

  await signIn(page)
  await button(page, '收款单').tap()
  await chooseDealer(page, CUSTOMER)
  await expect(page.getByText(`￥${owed.toFixed(2)}`)).toBeVisible()
  await button(page, '待收款单据').tap()
  for (const { billcode } of settled) await page.getByRole('button', { name: billcode }).tap()
  await button(page, '确认').tap()

  const first = page.locator('.settled-bill', { hasText: settled[0]!.billcode })
  // The first sale of 120.35 is closed by a discount of 0.35 and a payment of 120.
  await first.getByRole('button', { name: '本次优惠' }).tap()
  await type(page, '0.35')
  await first.getByRole('button', { name: '本次结算' }).tap()
  await type(page, '120')
  await page.getByRole('button', { name: '收款 展开' }).tap()
  await page.getByRole('button', { name: /^收款金额 / }).tap()
  await type(page, '100.1')
  // The first account gets 100.10 by hand, and this button puts what is left on the second: 170.15
  // - 100.10 = 70.05.
  await button(page, '全收').last().tap()
  // The space in the pattern keeps 收款账户2 from matching.
  await page.getByRole('button', { name: /^收款账户 / }).tap()
  await chooseAccount(page, '现金账户')
  await page.getByRole('button', { name: /^收款账户2/ }).tap()
  await chooseAccount(page, '微信')
  // Opening the picker of the first account again and confirming it changes nothing.
  await page.getByRole('button', { name: /^收款账户 / }).tap()
  await page.locator('.van-picker__confirm:visible').tap()
  // A double tap posts a single receipt.
  const before = company.bills.length
  await button(page, '提单').dblclick()
  await expect(page.getByText('单据提单成功')).toBeVisible()
  await expect(button(page, '菜单')).toBeVisible()

  expect(company.bills.length).toBe(before + 1)
  expect(openBills(company, did).filter(({ bill }) => settled.some(({ billid }) => billid === bill.header.billid))).toEqual([])
  // 120 + 80.20 - 30.05 were paid, and the discount was 0.35.
  expect(cents(owed - balances(company).get(did)!)).toBe(17050)
  const { billid, aid1, aid2 } = company.bills.at(-1)!.header
  expect([aid1, aid2].map(aid => cents(accountBalances(company).get(aid)! - held.get(aid)!))).toEqual([10010, 7005])
  expect((await fundFlow(String(CustomerPayment))).filter(row => row.billid === billid).map(row => row.totalj)).toEqual([100.1, 70.05])
})

test('a posted cost bill can be changed and keeps its id; leaving it with unsaved input asks first', async ({ page, demo }) => {
  const { company } = demo
  const before = accountBalances(company)
  // What the last bill's account has lost since the start of the test. After a change it gives the
  // whole new amount, not the step from the old one.
  const spent = () => {
    const { billid, aid1 } = company.bills.at(-1)!.header
    return { billid, cents: cents(before.get(aid1)! - accountBalances(company).get(aid1)!) }
  }
  await signIn(page)
  await button(page, '更多').tap()
  await button(page, '费用单').tap()
  await button(page, '费用选择').tap()
  await page.locator('.van-picker__confirm').last().tap()
  await page.getByRole('button', { name: '金额:' }).tap()
  await type(page, '50.3')
  await page.getByRole('button', { name: '付款 展开' }).tap()
  await button(page, '全付').first().tap()
  await page.getByRole('button', { name: /^账户 / }).tap()
  await chooseAccount(page, '现金账户')
  await button(page, '提单').tap()
  await expect(page.getByText('单据提单成功')).toBeVisible()
  await expect.poll(() => spent().cents).toBe(5030)
  const { billid } = spent()

  await button(page, '菜单').tap()
  await button(page, '编辑').tap()
  await page.getByRole('button', { name: '金额:' }).tap()
  await type(page, '80')
  // 历史 would leave the bill, so the question appears; cancelling it keeps the amount of 80.
  await button(page, '历史').tap()
  await expect(page.locator('.van-dialog')).toContainText('确定退出开单吗?')
  await page.locator('.van-dialog').getByRole('button', { name: '取消' }).tap()
  // The payment still stands at 50.30 while the cost is now 80, so the bill is refused until 全付
  // fills in the new total.
  await button(page, '提单').tap()
  await expect(page.getByText('付款总金额必须等于费用总金额!')).toBeVisible()
  await button(page, '全付').first().tap()
  await button(page, '提单').tap()
  await expect(page.getByText('单据修改成功')).toBeVisible()
  // 8000 and not 13030: the change replaces the first posting.
  expect(spent()).toEqual({ billid, cents: 8000 })
})

test('the debt of a customer chosen before, answered late, is ignored', async ({ page, demo }) => {
  const { company } = demo
  const owing = balances(company)
  const late = owing.get(dealer(company, CUSTOMER).did)
  // The second customer's debt must be above 0 and differ from the first one's, or the two answers
  // could not be told apart.
  const { did, fullname } = company.dealers.find(({ did, groupid }) => groupid === 1 && owing.get(did)! > 0 && owing.get(did) !== late)!
  const owed = owing.get(did)!
  let answer!: () => void
  // Holds back only the first request, which is the one for CUSTOMER; the second passes and is
  // shown first.
  await page.route(/getartotal/, async (route) => {
    await new Promise<void>(go => answer = go)
    await route.continue()
  }, { times: 1 })
  await signIn(page)
  await button(page, '收款单').tap()
  await chooseDealer(page, CUSTOMER)
  await chooseDealer(page, fullname)
  await expect(page.getByText(`￥${owed.toFixed(2)}`)).toBeVisible()
  // The wait is set up before the answer is let go, so that the response cannot slip by.
  const arrived = page.waitForResponse(/getartotal/)
  answer()
  await arrived
  await page.getByRole('button', { name: '优惠金额' }).tap()
  await type(page, '1')
  await button(page, '存草稿').tap()
  await expect(page.getByText('单据保存成功')).toBeVisible()
  expect(company.bills.at(-1)!.header).toMatchObject({ dfullname: fullname, artotal: owed })
})

test('a sale can be paid from its own page, which then no longer offers to receive the money', async ({ page, gallery }) => {
  gallery.demo.reset()
  // Read after the reset, in case that puts a new company in place.
  const { company } = gallery.demo
  const { trade } = await office(gallery.url, company)
  const { billid } = await trade(Sale, 120.35)
  await page.goto(`${gallery.url}/?only=page&view=saleorderdraft&billid=${billid}`)
  await button(page, 'saleorderdraft').tap()
  await button(page, '菜单').tap()
  await button(page, '收款').tap()
  await expect(page.getByText('此前应收')).toBeVisible()
  await page.getByRole('button', { name: '收款 展开' }).last().tap()
  await button(page, '全收').first().tap()
  await page.getByRole('button', { name: /^收款账户 / }).tap()
  await chooseAccount(page, '现金账户')
  await button(page, '提单').tap()
  await expect(page.getByText('单据提单成功')).toBeVisible()
  await expect(button(page, '发货')).toBeVisible()
  await button(page, '菜单').tap()
  await expect(button(page, '退货')).toBeVisible()
  // Checked only once 退货 shows that the menu is open, as a closed menu would hide 收款 as well.
  await expect(button(page, '收款')).toBeHidden()
})
