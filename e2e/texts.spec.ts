/*
 * Sells one box through the browser while the service's answers are rewritten on their way to the
 * page. The demo's books in the test process keep real numbers, so the stock and arrears on the
 * page can be compared with them.
 */
import { balances } from '../demo/books/arrears'
import { Ledger } from '../demo/books/ledger'
import { button } from './support/controls'
import { CUSTOMER, follow, goods, openBill } from './support/sale'
import { expect, signInAs, test } from './support/test'

/** Turns figures and switches into texts, as some services send them. */
const spelled = (_field: string, value: unknown) =>
  typeof value === 'number' ? String(value) : typeof value === 'boolean' ? value ? 'True' : 'False' : value

test('with a service that sends figures and switches as texts, a clerk sells a box and finds bill, stock and arrears', async ({ page, demo: { company } }) => {
  await page.route('**/api.qx*', async (route) => {
    const response = await route.fetch()
    // JSON.stringify hands nested values to spelled, too: 6 becomes "6" and false "False", while
    // texts and null stay as they are.
    await route.fulfill({ response, body: JSON.stringify(await response.json(), spelled) })
  })
  const moved = follow(company, CUSTOMER)
  await page.goto('/')
  await signInAs(page, 'sales', 'xs123456')
  await expect(button(page, '销售')).toBeVisible()
  // The text 'False' is truthy, so a careless check would show this button. The line above first
  // waits for the menu, as an empty page has no such button either.
  await expect(button(page, '采购')).toHaveCount(0)

  await openBill(page, '销售', CUSTOMER)
  await goods(page, '羊角锤').getByRole('button', { name: '增加' }).nth(1).tap()
  await page.locator('.goods-selector-toolbar').getByRole('button', { name: '确定' }).tap()
  await button(page, '提单').tap()
  await expect(page.getByText('单据提单成功')).toBeVisible()
  // The last figure is in hundredths: 11286 is the ￥112.86 in the list of bills below.
  expect(moved()).toEqual([-6, 0, 11286])
  await button(page, '返回').tap()
  await button(page, '查库存').tap()
  const hammers = new Ledger(company).stock({ gid: company.goods.find(({ fullname }) => fullname === '羊角锤')!.gid })
  await expect(page.getByRole('article').filter({ hasText: '羊角锤' })).toContainText(`库存${hammers.shelf}`)
  await button(page, '返回').tap()
  await button(page, '查应收').tap()
  const owed = balances(company).get(company.dealers.find(({ fullname }) => fullname === CUSTOMER)!.did)!
  await expect(page.locator('.page-layer').last().getByText(`￥${owed.toFixed(2)}`)).toBeVisible()
  await button(page, '返回').tap()
  await button(page, '业务单据').tap()
  const bill = page.locator('.report__count', { hasText: company.bills.at(-1)!.header.billcode })
  // The s flag lets the dot match line breaks between the two texts.
  await expect(bill).toContainText(/未打印.*￥112.86/s)
})
