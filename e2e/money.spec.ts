/*
 * Follows money through the app and compares the screen with the books of the demo company, which
 * the tests read and change directly. The first test transfers between two accounts, once refused
 * and once on a slow line. The second files enough bills to need several pages of a statement,
 * reads it to the end and goes on to a receipt. Expected sums come from the same books, so they
 * hold whatever amounts the demo starts with.
 */
import { balances } from '../demo/books/arrears'
import { accountBalances } from '../demo/books/funds'
import { dayFrom, dayText } from '../demo/dates'
import { CustomerPayment, Sale, SaleReturn } from '../demo/records/billkinds'
import { newBill } from '../demo/records/bills'
import { fileBill } from '../demo/records/filing'
import { holdAnswers } from './support/answers'
import { button } from './support/controls'
import { dealer } from './support/office'
import { CUSTOMER } from './support/sale'
import { expect, signIn, test } from './support/test'

test('a refused transfer can be sent with another amount, and a double tap on a slow line moves the money once', async ({ page, demo }) => {
  const { company } = demo
  const [from, to] = ['现金账户', '支付宝'].map(name => company.accounts.find(({ fullname }) => fullname === name)!.aid) as [number, number]
  // Works the balances out afresh at each call, paying account first, so a call before and one
  // after the transfer can be compared.
  const held = () => [from, to].map(aid => accountBalances(company).get(aid)!)
  const before = held()
  await signIn(page)
  await page.getByRole('button', { name: '经营分析' }).tap()
  await page.getByRole('tab', { name: '资金利润' }).tap()
  await page.locator('.board-card', { hasText: '资金余额' }).getByRole('button', { name: '查看全部' }).tap()
  await button(page, '现金账户 转账').tap()
  const dialog = page.getByRole('dialog', { name: '提现转款' })
  await dialog.getByRole('button', { name: '转入账户' }).tap()
  await page.locator('.selector-item', { hasText: '支付宝' }).tap()
  await dialog.getByLabel('转出金额').fill('9999999')
  await button(page, '确定').tap()
  await expect(page.getByText('余额不足')).toBeVisible()
  // The refusal must leave both balances alone. The dialog stays open, and the next amount is
  // typed into it.
  expect(held()).toEqual(before)

  await dialog.getByLabel('转出金额').fill('120.35')
  // Holds the answer back until the function it returns is called. Both clicks thus fall into the
  // time when the first request is unanswered.
  const answer = await holdAnswers(page, /transfermoney/)
  await button(page, '确定').dblclick()
  answer()
  await expect(page.getByText('转账成功')).toBeVisible()
  await expect(dialog).toBeHidden()
  // Compares whole cents, because the difference of two decimal sums may be slightly off. Had both
  // clicks counted, this would be 24070 instead of 12035.
  expect(held().map((money, at) => Math.round((money - before[at]!) * 100))).toEqual([-12035, 12035])
  await expect(page.locator('.fund-balance', { hasText: '支付宝' })).toContainText(`￥${held()[1]!.toFixed(2)}`)

  await button(page, '资金流水').tap()
  for (const money of ['-￥120.35', '+￥120.35']) await expect(page.getByText(money)).toBeVisible()
})

test('a statement of several pages ends with the amount that is owed, and leads to a receipt', async ({ page, demo }) => {
  const { company } = demo
  const { did, fullname: dfullname } = dealer(company, CUSTOMER)
  // Twelve days with two bills each make 24 bills, more than the 20 rows of a page. They are filed
  // before the sign-in.
  for (let day = 12; day > 0; day--) {
    for (const billmoney of [10.1, 20.2]) fileBill(company, newBill(Sale, { status: 20, billdate: dayText(dayFrom(new Date(), -day)), did, dfullname, billmoney }, []))
  }
  // Picks the bills the statement should list: this customer, status 20 and these three types. The
  // number of rows and the dates are checked against it.
  const bills = company.bills.filter(({ billtype, header }) => header.did === did && header.status === 20 && [Sale, SaleReturn, CustomerPayment].includes(billtype))
  const owed = `￥${balances(company).get(did)!.toFixed(2)}`

  await signIn(page)
  await button(page, '查应收').tap()
  await button(page, '看列表').tap()
  await button(page, '搜索').tap()
  await page.getByRole('searchbox').fill(CUSTOMER)
  await page.keyboard.press('Enter')
  await page.getByRole('button', { name: '应收余额' }).tap()
  await expect(page.getByText('此前应收')).toBeVisible()
  await page.getByRole('button', { name: / ~ / }).last().tap()
  await button(page, '近三月').tap()
  await button(page, '确定').tap()
  const rows = page.locator('.statement-row')
  // Each full page has to be there before the last row is scrolled to, which loads the next one.
  // With 24 bills the loop runs once, for 20, and the check after it expects 24.
  for (let shown = 20; shown < bills.length; shown += 20) {
    await expect(rows).toHaveCount(shown)
    await rows.last().scrollIntoViewIfNeeded()
  }
  await expect(rows).toHaveCount(bills.length)
  await expect(rows.last()).toContainText(`期末应收:${owed}`)
  const days = await page.locator('.report__time').allTextContents()
  // Each date heads its bills once, though the days filed above have two bills each, and the
  // earliest comes first.
  expect(days).toEqual([...new Set(bills.map(({ header }) => header.billdate))].sort())

  await button(page, '收款').tap()
  await expect(page.getByRole('button', { name: '往来单位' })).toContainText(CUSTOMER)
  await expect(page.getByText(owed, { exact: true }).last()).toBeVisible()
})
