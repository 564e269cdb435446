/*
 * Walks the demo app through one long session: the first operator reads today's figures, then
 * adds, deletes and restores a store, and signs out so that a second one with fewer powers can
 * sign in. The steps build on each other, as each screen is reached from the one before, and the
 * restored store is finally looked up in the demo's own records.
 */
import type { Page } from '@playwright/test'
import { dayText } from '../demo/dates'
import { saleFigures } from '../demo/books/figures'
import { expect, signIn, signInAs, test } from './support/test'

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })

test('a store is added, deleted and restored; after signing out, the next operator sees only what their own powers allow', async ({ page, demo }) => {
  const { company } = demo
  const today = dayText(new Date())
  // The expected figures are worked out from the demo's own bills, so the test needs no fixed
  // numbers.
  const { salecount, totalmoney, profit } = saleFigures(company.bills, today, today)

  await signIn(page)
  await expect(page.locator('dl')).toHaveText(`笔数${salecount}金额${totalmoney.toFixed(2)}毛利${profit.toFixed(2)}`)

  await button(page, '更多').tap()
  await button(page, '仓库').tap()
  await expect(page.getByRole('button', { name: '总仓' })).toBeVisible()

  // Adds a store. A name that another store has must be confirmed.
  await button(page, '新增').tap()
  await expect(page.getByLabel('编号')).toHaveValue('007')
  await page.getByLabel('仓库名称').fill('门市部')
  await page.getByLabel('地址').fill('海曙区段塘东路3号')
  await button(page, '保存').tap()
  const question = page.getByRole('dialog', { name: '名称重复，是否继续？' })
  await question.getByRole('button', { name: '取消' }).tap()
  await expect(question).toBeHidden()
  // Cancelling has kept the form and its input, so only the name has to be changed before saving
  // again.
  await page.getByLabel('仓库名称').fill('段塘中转仓')
  await button(page, '保存').tap()
  const added = page.getByRole('button', { name: '段塘中转仓' })
  await expect(added).toContainText('地址：海曙区段塘东路3号')

  // Deletes the store, finds it among the deleted ones and restores it.
  await added.tap()
  await button(page, '删除').tap()
  await button(page, '确定').tap()
  await expect(page.getByText('删除成功！')).toBeVisible()
  await expect(page.getByRole('button', { name: '总仓' })).toBeVisible()
  await expect(added).toHaveCount(0)
  await button(page, '筛选').tap()
  await button(page, '已删除').tap()
  await button(page, '确认').tap()
  // 总仓 is not deleted, so its absence shows that the filtered list has arrived.
  await expect(page.getByRole('button', { name: '总仓' })).toHaveCount(0)
  await added.tap()
  await button(page, '恢复').tap()
  await expect(page.getByRole('button', { name: '旧街仓库' })).toBeVisible()
  await expect(added).toHaveCount(0)
  expect(company.stores.at(-1)).toMatchObject({ fullname: '段塘中转仓', code: '007', address: '海曙区段塘东路3号', flag: 0 })

  // Signs out. The storekeeper signs in on the same phone.
  await page.goBack()
  await page.goBack()
  await button(page, '设置').tap()
  await expect(page.getByText('何静')).toBeVisible()
  await button(page, '退出登录').tap()
  await signInAs(page, 'stock', 'ck123456')

  // The second operator gets asterisks in place of the figures, and neither 销售 nor 供应商 is offered.
  await expect(page.locator('dl')).toHaveText('笔数**金额**毛利**')
  await expect(button(page, '销售')).toHaveCount(0)
  await button(page, '更多').tap()
  await expect(button(page, '仓库')).toBeVisible()
  await expect(button(page, '供应商')).toHaveCount(0)
  await page.goBack()
  await button(page, '设置').tap()
  await expect(page.getByText('赵勇')).toBeVisible()
  await expect(page.getByText('何静')).toHaveCount(0)
})
