/*
 * Works through the history that is reached from a new sale: it filters the drafts, deletes one
 * from its own page, then switches to the returns and opens a new bill from there. The list must
 * follow the deletion without being opened anew.
 */
import { SaleReturn } from '../demo/records/billkinds'
import { office } from './support/office'
import { expect, signIn, test } from './support/test'

test('a draft deleted from the history disappears there; the history also leads to the returns and to a new bill', async ({ page, demo, baseURL }) => {
  // Posts a return first, so that the list of returns has one to show.
  await (await office(baseURL!, demo.company)).trade(SaleReturn, 30.05)
  await signIn(page)
  await page.getByRole('button', { name: '销售', exact: true }).tap()
  await page.getByRole('button', { name: '历史' }).tap()
  const total = page.locator('.report__sum')
  // Limited to the page with the total, as other pages may lie beneath it.
  const bills = page.locator('.x-page', { has: total }).locator('.report__count')
  await expect(total).toContainText('笔数:')
  const count = async () => Number((await total.textContent())!.match(/笔数:(\d+)/)![1])

  await page.getByRole('button', { name: '筛选' }).tap()
  await page.getByRole('button', { name: '草稿', exact: true }).tap()
  await page.getByRole('button', { name: '确认' }).tap()
  await expect(bills.first()).toContainText('草稿')
  const before = await count()
  const code = (await bills.first().textContent())!.match(/XS[\d-]+/)![0]
  await bills.first().tap()
  await page.getByRole('button', { name: '菜单' }).tap()
  await page.getByRole('button', { name: '删除', exact: true }).last().tap()
  await page.getByRole('button', { name: '确定' }).last().tap()
  // If the draft was the only one, the count is not checked, just that its code is gone.
  if (before > 1) await expect.poll(count).toBe(before - 1)
  await expect(bills.filter({ hasText: code })).toHaveCount(0)

  await page.getByRole('button', { name: '退货单' }).tap()
  await expect(bills.first()).toContainText('XT')
  await page.getByRole('button', { name: '新开单' }).tap()
  await expect(page.getByText('销售日期')).toBeVisible()
  await page.goBack()
  await expect(page.getByRole('button', { name: '首页' })).toBeVisible()
})
