/*
 * Takes sales through the app from choosing goods to posting, changing, copying and deleting them,
 * and opens single bills in the gallery. Results are checked on the page and in the demo's
 * records, where the follow helper gives the change since the start of the test. The sales begin
 * with startSale, after signing in.
 */
import { Sale } from '../demo/records/billkinds'
import { openingStock } from '../demo/records/goods'
import { holdAnswers } from './support/answers'
import { button, type } from './support/controls'
import { choose, CUSTOMER, follow, money, startSale } from './support/sale'
import { scan } from './support/scanner'
import { expect, signIn, test } from './support/test'

/**
 * The gallery's main module puts this function on window.
 */
declare const openView: (name: string, data: object) => void

test('a bill of a store that was closed since names it, also if the company has only one left', async ({ page, gallery: { demo, url } }) => {
  demo.reset()
  const { bills, stores: [main, ...closed] } = demo.company
  for (const store of closed) store.flag = 1
  await page.goto(`${url}/?only=page`)
  await expect(page.locator('.x-form__row')).toBeVisible()
  // The bill of a closed store shows the 仓库 row; that of the only open store does without it.
  for (const [store, rows] of [[closed[0], 1], [main, 0]] as const) {
    const { billid, billcode } = bills.find(({ billtype, header }) => billtype === Sale && header.soutid === store!.sid)!.header
    // The id is handed over as an argument, as the function runs in the browser and cannot see the
    // test's variables.
    await page.evaluate(billid => openView('saleorderdraft', { billid }), billid)
    // Pages stack up, so the bill just opened is the last layer.
    const bill = page.locator('.page-layer').last()
    await expect(bill).toContainText(billcode)
    await expect(bill.getByRole('button', { name: '仓库' })).toHaveCount(rows)
  }
  demo.reset()
})

test('a sale with a discount and fees is submitted, changed and copied, and the copy deleted; stock and balance follow', async ({ page, demo }) => {
  const { company } = demo
  const moved = follow(company, CUSTOMER)
  await signIn(page)
  await startSale(page)
  await page.getByRole('button', { name: '优惠' }).tap()
  await type(page, '1.67')
  await page.getByRole('button', { name: '其它费用' }).tap()
  await page.getByText('买家承担').tap()
  await page.getByRole('button', { name: '选择费用' }).tap()
  await page.locator('.van-picker__confirm').last().tap()
  await page.getByRole('button', { name: '费用金额' }).tap()
  await type(page, '8')
  await button(page, '完成').tap()
  await expect(money(page, '金额:')).toHaveText('金额:￥138.00')
  await page.getByRole('button', { name: '更多' }).tap()
  await expect(page.getByRole('textbox', { name: '备注' })).toBeInViewport({ ratio: 1 })

  await button(page, '提单').tap()
  await expect(page.getByText('单据提单成功')).toBeVisible()
  await expect(page.getByRole('heading', { name: '销售单' })).toBeVisible()
  await expect(page.getByText(company.bills.at(-1)!.header.billcode)).toBeVisible()
  // The first figure is the change in stock, the last the change in the balance in cents: 138.00
  // makes 13800.
  expect(moved()).toEqual([-7, 0, 13800])

  await choose(page, '编辑')
  await page.getByRole('button', { name: '打开羊角锤' }).last().tap()
  await button(page, '增加').tap()
  await button(page, '确定').tap()
  await expect(money(page, '金额:')).toHaveText('金额:￥252.53')
  await button(page, '提单').tap()
  await expect(page.getByText('单据修改成功')).toBeVisible()
  // Counted from the start again, not from the first posting: stock went from -7 to -13 and the
  // balance from 138.00 to 252.53.
  expect(moved()).toEqual([-13, 0, 25253])

  await choose(page, '复制')
  // Waits until the copy is open, as the bill it comes from may offer 删除 too.
  await expect(button(page, '存草稿')).toBeVisible()
  await choose(page, '删除')
  await page.locator('.van-dialog').getByRole('button', { name: '确定' }).tap()
  await expect(button(page, '销售')).toBeVisible()
  expect(moved()).toEqual([-13, 0, 25253])
})

test('a price of 0 must be confirmed, and a double tap posts a single bill', async ({ page, demo }) => {
  const { company } = demo
  const before = company.bills.length
  await signIn(page)
  await startSale(page)
  await page.getByRole('button', { name: '打开羊角锤' }).first().tap()
  await page.getByRole('button', { name: '单价' }).last().tap()
  await type(page, '0')
  await button(page, '确定').tap()

  // With the answers held back, both taps fall before the app hears from the service.
  const answer = await holdAnswers(page, '**/api.qx?*')
  await button(page, '提单').dblclick()
  answer()
  const question = page.locator('.van-dialog')
  await expect(question).toContainText('1.羊角锤')
  await question.getByRole('button', { name: '确定' }).tap()
  await expect(page.getByText('单据提单成功')).toBeVisible()
  await expect(button(page, '菜单')).toBeVisible()
  expect(company.bills.length).toBe(before + 1)
})

test('the barcode of a coat offers its sizes, and stock without a size can be sold, too', async ({ page, demo }) => {
  const { goods, stores } = demo.company
  const coat = goods.find(({ fullname }) => fullname === '反光工作服')!
  // This stock names no size, so that the choice 未分尺码 can be offered.
  coat.initstock.push(openingStock(stores[0]!, 12))
  await signIn(page)
  await startSale(page)
  await scan(page, coat.barcode)
  await type(page, '')
  await page.getByRole('article').filter({ hasText: '未分尺码' }).getByRole('checkbox').tap()
  await button(page, '确定').tap()
  await expect(page.locator('.bill-lines')).toContainText('未分颜色 未分尺码')
  await button(page, '提单').tap()
  await expect(page.getByText('单据提单成功')).toBeVisible()
  // An id of 0 stands for no colour and no size.
  expect(demo.company.bills.at(-1)!.body0.datasource.at(-1)).toMatchObject({ gid: coat.gid, deal1id: 0, deal2id: 0, mqty: 1 })
})
