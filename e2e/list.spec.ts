import { finger } from './support/finger'
import { expect, test } from './support/test'

test('a list loads until its area is full, and stops at a failure; a tap then loads on without skipping rows', async ({ page, gallery }) => {
  await page.goto(`${gallery.url}/?only=XList`)
  const list = page.locator('.x-list').last()
  const codes = (count: number) => Array.from({ length: count }, (_, index) => `XS-20261225-${String(1000 - index).padStart(5, '0')}`)
  const retry = list.getByRole('button', { name: '加载失败，点击重试' })

  await list.scrollIntoViewIfNeeded()
  // Five rows don't fill the area: the next page is asked for at once, and fails.
  await expect(retry).toBeVisible()
  await expect(list.locator('.selector-item')).toHaveText(codes(5))
  await retry.tap()
  await expect(list.locator('.selector-item')).toHaveText(codes(10))
  await expect(list.getByText('上拉显示更多')).toBeAttached()

  await list.evaluate(element => element.scrollTo(0, element.scrollHeight))
  await expect(retry).toBeVisible()
  await expect(page.getByText('暂无销售明细数据')).toHaveCount(1)
})

test('pulling a list down reloads it, also by the empty area below a short one', async ({ page, gallery }) => {
  await page.goto(`${gallery.url}/?only=XList`)
  const list = page.locator('.x-list').nth(1)
  const empty = list.getByText('暂无销售明细数据')
  await expect(empty).toBeAttached()
  await list.evaluate(area => area.scrollIntoView({ block: 'start' }))
  const { x, y, height } = (await list.boundingBox())!
  const top = { x: x + 60, y: y + height - 20 }
  const hand = await finger(page)
  // If the page is slow to answer a touch, the browser uses the touch for itself: then the operator pulls again.
  await expect(async () => {
    await hand.down(top)
    await hand.move(top, { ...top, y: top.y + 180 })
    await expect(list.getByText('释放即可刷新')).toBeVisible({ timeout: 2000 }).catch(async (error) => {
      await hand.cancel()
      throw error
    })
  }).toPass()
  await hand.up()
  await expect(list.getByText('释放即可刷新')).toBeHidden()
  // The answer ends the sign that the list is loading.
  await expect(list.getByText('加载中...')).toBeHidden()
  await expect(empty).toBeVisible()
})
