/*
 * Saves sales while the network misbehaves: an answer gets lost, a draft fails to load, an upload
 * is slow. Before each test a sale is started by a signed-in user. The tests then disturb one
 * method of the service and compare what the page says with the bills that the demo has really
 * stored.
 */
import type { Page } from '@playwright/test'
import type { Demo } from '../demo/server'
import { holdAnswers } from './support/answers'
import { button } from './support/controls'
import { startSale } from './support/sale'
import { expect, signIn, test } from './support/test'

/**
 * Matches a call whose method ends in the name, in upper or lower case: for save,
 * ___method=billsave& fits and ___method=savedraft& doesn't.
 */
const method = (name: string) => new RegExp(`___method=\\S*${name}&`, 'i')
const question = (page: Page) => page.locator('.van-dialog')

/** The bills that are stored from now on. */
function newBills(demo: Demo) {
  const { company } = demo
  // The numbers are noted once, at the call; the returned function reads the bills anew. It must
  // therefore be created before the first save.
  const known = new Set(company.bills.map(({ header }) => header.billid))
  return () => company.bills.map(({ header }) => header).filter(({ billid }) => !known.has(billid))
}

test.beforeEach(async ({ page }) => {
  await signIn(page)
  await startSale(page)
})

test('after a save without an answer, the bill says so wherever it is scrolled, and the next save asks first', async ({ page, demo }) => {
  const stored = newBills(demo)
  await page.route(method('save'), async (route) => {
    // The request really reaches the service, which stores the bill; only the answer is dropped.
    // Aborting alone would test a bill that was not saved.
    await route.fetch()
    await route.abort('connectionreset')
  })
  await button(page, '存草稿').tap()
  await expect(page.getByText('没有收到服务器的答复，单据可能已经保存')).toBeVisible()
  await button(page, '存草稿').tap()
  await expect(question(page)).toContainText('再次提交可能会重复开单')
  await question(page).getByRole('button', { name: '取消' }).tap()
  expect(stored()).toHaveLength(1)
  await page.setViewportSize({ width: 390, height: 500 })
  await page.getByRole('button', { name: '更多' }).scrollIntoViewIfNeeded()
  await expect(page.getByText('请到“历史”中核对')).toBeInViewport()
})

test('a saved draft that failed to load can be loaded again, and is submitted as the same bill', async ({ page, demo }) => {
  const stored = newBills(demo)
  // Fails the first load only, so 重新加载 gets through.
  await page.route(method('getfulldata'), route => route.abort(), { times: 1 })
  await button(page, '存草稿').dblclick()
  await button(page, '重新加载').tap()
  await button(page, '提单').tap()
  await expect(page.getByText('单据提单成功')).toBeVisible()
  // One status in the list means one bill: neither the double click nor the later submission made
  // a second.
  expect(stored().map(({ status }) => status)).toEqual([20])
})

test('saving a bill waits for pictures that are still being uploaded', async ({ page, demo }) => {
  const stored = newBills(demo)
  const answer = await holdAnswers(page, method('fileupload'))
  await page.getByRole('button', { name: '更多' }).tap()
  const chooser = page.waitForEvent('filechooser')
  await button(page, '添加').tap()
  await (await chooser).setFiles({ name: '送货单.png', mimeType: 'image/png', buffer: Buffer.from('iVBORw0KGgo=', 'base64') })
  await button(page, '存草稿').tap()
  // Released only after 存草稿 was tapped, so the save meets an unfinished upload. The attachment
  // stored with the bill shows that it waited.
  answer()
  await expect(page.getByText('单据保存成功')).toBeVisible()
  await expect(page.locator('.attachment-row img')).toBeVisible()
  expect(JSON.parse(stored()[0]!.attachment)).toHaveLength(1)
})
