/*
 * Walks through the lists of bills and payments as an operator does: filtering, swiping, opening a
 * bill, going back and deleting. The pager holds several lists at once, so the helpers look only
 * inside the page that is not hidden from assistive technology. What the lists show is compared
 * with their own totals and, for one bill, with the company's records.
 */
import type { Page } from '@playwright/test'
import { Purchase } from '../demo/records/billkinds'
import { swipe } from './support/finger'
import { office } from './support/office'
import { expect, signIn, test } from './support/test'

const list = (page: Page) => page.locator('.x-pager__page:not([aria-hidden])')
const rows = (page: Page) => list(page).locator('.report__count')
const tab = (page: Page, name: string) => page.getByRole('tab', { name })
/**
 * `exact` counts for text names only; Playwright ignores it for a regular expression. Buttons
 * whose name grows with the chosen value are therefore looked up by their beginning.
 */
const button = (page: Page, name: string | RegExp) => list(page).getByRole('button', { name, exact: true })

async function openTab(page: Page) {
  await signIn(page)
  await page.getByRole('button', { name: '业务单据' }).tap()
  await expect(rows(page).first()).toBeVisible()
}

test('a filter finds the unsettled bills of a customer, and stays after one of them was opened', async ({ page, demo }) => {
  const { company } = demo
  await openTab(page)
  await button(page, '待结算').tap()
  // Waits until the settled bills are gone, so that the name read next comes from the filtered
  // list and surely has an unsettled bill.
  await expect(list(page).getByText('收款完成')).toHaveCount(0)
  const name = (await rows(page).first().locator('.report__dealer b').textContent())!

  await button(page, /^筛选/).tap()
  await button(page, /^客户/).tap()
  await page.getByRole('searchbox', { name: '客户搜索' }).fill(name)
  await page.keyboard.press('Enter')
  await page.locator('.selector-item', { hasText: name }).tap()
  // The drawer stays open for further conditions.
  await expect(button(page, /^客户/)).toContainText(name)
  await button(page, '确认').tap()
  await expect(button(page, '筛选（已筛选）')).toBeVisible()
  await expect(rows(page).first()).toBeVisible()
  // `allTextContents` takes what is there without waiting, hence the wait for a first row above.
  const found = await rows(page).locator('.report__dealer b').allTextContents()
  expect(new Set(found)).toEqual(new Set([name]))
  await expect(list(page).locator('.report__totals')).toContainText(`笔数${found.length}`)

  const code = (await rows(page).first().locator('.report__count__title__id').textContent())!
  // The row's customer is checked against the stored bill too, as the list could show a wrong name
  // consistently.
  expect(company.bills.find(({ header }) => header.billcode === code)!.header.dfullname).toBe(name)
  await rows(page).first().tap()
  await expect(page.getByText(code).last()).toBeVisible()
  await page.goBack()
  // Both the number of rows and the pressed button must survive the visit to the bill; either
  // alone could hold for a list that was loaded afresh.
  await expect(rows(page)).toHaveCount(found.length)
  await expect(button(page, '待结算')).toHaveAttribute('aria-pressed', 'true')
})

test('a swipe opens the next list, the back key closes its drawer, and the list of payments can be filtered by type', async ({ page, demo, baseURL }) => {
  // Written before the list is opened, so the purchases reached by the swipe include at least this
  // bill.
  await (await office(baseURL!, demo.company)).trade(Purchase, 88.6)
  await openTab(page)
  await swipe(page, { x: 340, y: 500 }, { x: 60, y: 500 })
  await expect(tab(page, '采购')).toHaveAttribute('aria-selected', 'true')
  await expect(rows(page).first()).toContainText('供应商：')
  await button(page, '筛选').tap()
  await expect(list(page).getByText('收货状态')).toBeVisible()
  await page.goBack()
  await expect(list(page).getByText('收货状态')).toBeHidden()
  // The tabs are still there, so the step back closed the drawer without leaving the page.
  await expect(tab(page, '采购')).toBeVisible()

  await tab(page, '资金').tap()
  await button(page, '筛选').tap()
  await button(page, '收款单').tap()
  await button(page, '确认').tap()
  await expect(list(page).getByText('销售单')).toHaveCount(1) // the chip in the drawer
  await rows(page).first().tap()
  await expect(page.getByRole('heading', { name: '收款单' })).toBeVisible()
})

test('after quick changes of the section, the Tab key moves into the section on display', async ({ page }) => {
  await openTab(page)
  // Each round ends on the section it began with, so `names[0]` also tells which list must be on
  // display. The two rounds end on different sections.
  for (const names of [['采购', '销售', '采购'], ['销售', '采购', '销售']]) {
    // Clicks inside the browser skip Playwright's wait for a steady element, so one change can
    // begin while the last is still running.
    for (const name of names) await tab(page, name).evaluate((button: HTMLElement) => button.click())
    await expect(page.locator('.x-pager__page:not([inert])')).toHaveCount(1)
    await expect(rows(page).first()).toContainText(names[0] === '采购' ? '供应商：' : '客户：')
    await tab(page, '资金').focus()
    await page.keyboard.press('Tab')
    // The focus must land in the visible list, not in a section that was passed on the way.
    await expect(list(page).locator(':focus')).toHaveCount(1)
  }
})

test('deleting a receipt removes it from its history, and its amount from the total', async ({ page }) => {
  await signIn(page)
  await page.getByRole('button', { name: /^收款/ }).first().tap()
  await page.getByRole('button', { name: '历史' }).tap()
  const total = page.locator('.report__sum')
  // Rows are taken from the page that holds the total, since other lists in the document use the
  // same class.
  const entry = page.locator('.x-page', { has: total }).locator('.report__count')
  await expect(total).toBeVisible()
  // Needs a plain number after the label: "金额:150.50" gives 150.5, while a thousands separator
  // would give NaN.
  const sum = async () => Number((await total.textContent())!.split('金额:')[1])
  const before = await sum()
  const money = Number((await entry.first().textContent())!.split('￥')[1])
  // The code is noted before the deletion, because afterwards the first row is another receipt.
  const code = (await entry.first().textContent())!.match(/SK[\d-]+/)![0]

  await entry.first().tap()
  await page.getByRole('button', { name: '菜单' }).tap()
  await page.getByRole('button', { name: '删除', exact: true }).tap()
  await page.getByRole('button', { name: '确定' }).last().tap()
  await expect(entry.filter({ hasText: code })).toHaveCount(0)
  // Polls, as the total may follow the row's removal with a delay. Two digits allow for the
  // rounding error of subtracting fractions.
  await expect.poll(sum).toBeCloseTo(before - money, 2)
})
