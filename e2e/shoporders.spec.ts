/*
 * Drives the shop's order list in a browser and checks the outcome in the demo company's records,
 * where status 11 marks a waiting order. Each notification adds one such order. The message of the
 * second one opens the list, where that order is turned down with a reason and ends at status 19.
 * The first one is then approved, which puts a bill of status 20 at the end of the company's
 * bills.
 */
import { button } from './support/controls'
import { expect, signIn, test } from './support/test'

test('a message leads to an order of the shop, which is turned down with a reason; another order becomes a sale', async ({ page, demo }) => {
  const waiting = () => demo.company.bills.filter(({ header }) => header.status === 11)
  // How many orders wait in the demo company depends on the day. Here none of them do.
  for (const { header } of waiting()) header.status = 19
  // This order becomes the sale at the end. It has to come before the other one, because
  // `waiting().at(-1)` picks the latest.
  demo.notify('mallorder_submit')
  await signIn(page)
  await button(page, '设置').tap()
  const bell = page.getByRole('button', { name: /^消息，\d+条未读/ })
  // The count is read from the button's accessible name: with 消息，3条未读 it is 3, and the bell must
  // read 4 after the next notification.
  const unread = Number(/\d+/.exec((await bell.getAttribute('aria-label'))!)![0])
  demo.notify('mallorder_submit')
  const order = waiting().at(-1)!
  await button(page, '首页').tap()
  await button(page, '设置').tap()
  await page.getByRole('button', { name: `消息，${unread + 1}条未读` }).tap()

  const category = page.getByRole('button', { name: '商城订单' })
  await expect(category).toContainText(order.header.billcode)
  await category.tap()
  await page.getByRole('article').filter({ hasText: order.header.billcode }).getByRole('button', { name: '点击查看' }).tap()

  // The message opens the list with its own order only. Once that is turned down, the list shows the others.
  const orders = page.getByRole('article')
  await expect(orders).toHaveCount(1)
  await expect(orders).toContainText(`￥${order.header.taxedmoney.toFixed(2)}`)
  await button(page, '驳回').tap()
  await page.getByLabel('驳回原因', { exact: true }).last().fill('缺货')
  await button(page, '确定').tap()
  await expect(page.getByRole('article', { name: order.header.billcode })).toHaveCount(0)
  expect(order.header).toMatchObject({ status: 19, remark: expect.stringContaining('缺货') })

  // The order just turned down has left status 11, so the last one waiting is now that of the
  // first notification.
  const next = waiting().at(-1)!.header
  const accepted = page.getByRole('article', { name: next.billcode })
  await accepted.getByRole('button', { name: '审核' }).tap()
  await expect(accepted).toBeHidden()
  await button(page, '审核').tap()
  await button(page, '确定').tap()
  await expect(page.getByText('操作成功')).toBeVisible()
  await expect(button(page, '审核')).toHaveCount(0)
  expect(waiting()).toHaveLength(0)
  expect(demo.company.bills.at(-1)!.header).toMatchObject({ status: 20, did: next.did, billmoney: next.billmoney })
})
