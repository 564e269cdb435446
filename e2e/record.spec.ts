/*
 * Holds back the requests for one record, so that the page can be examined while it waits, after a
 * failure and after a second attempt. The test releases the requests one at a time through the
 * functions collected in waiting.
 */
import { expect, signIn, test } from './support/test'

test('an editor shows only once its record has loaded, and a record that failed to load can be loaded again', async ({ page }) => {
  await signIn(page)
  await page.getByRole('button', { name: '更多', exact: true }).tap()
  await page.getByRole('button', { name: '仓库', exact: true }).tap()
  const name = page.getByLabel('仓库名称')
  const save = page.getByRole('button', { name: '保存' })
  const waiting: (() => void)[] = []
  await page.route(/getone/, async (route) => {
    await new Promise<void>(go => waiting.push(go))
    // Decided after the release, by how many requests have arrived: with 1 the request is aborted,
    // with 2 it goes on to the service.
    await (waiting.length > 1 ? route.fallback() : route.abort())
  })

  await page.getByRole('button', { name: '总仓' }).tap()
  await expect(page.getByText('正在加载...')).toBeVisible()
  await expect.poll(() => waiting.length).toBe(1)
  await expect(name).toBeHidden()
  await expect(save).toBeHidden()
  waiting[0]!()
  await page.getByRole('button', { name: '重新加载' }).tap()
  await expect.poll(() => waiting.length).toBe(2)
  await expect(name).toBeHidden()
  await expect(save).toBeHidden()
  waiting[1]!()
  await expect(name).toHaveValue('总仓')
  await expect(save).toBeVisible()
})
