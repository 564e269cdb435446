/*
 * Takes a sale and a purchase along the same path: a bill, two deliveries, a partial return and
 * the links between them. The table supplies the labels and the sign of the stock. Each step
 * builds on the one before, and `moved` is compared after most of them.
 */
import type { Page } from '@playwright/test'
import { button, type } from './support/controls'
import { choose, CUSTOMER, follow, money, startBill, SUPPLIER } from './support/sale'
import { expect, signIn, test } from './support/test'

const related = (page: Page, kind: string) => page.locator('.report__count').filter({ hasText: kind })

// `way` is the sign of the stock: a sale takes goods out, a purchase brings them in.
for (const { tile, doing, order, dealer, way, back } of [
  { tile: '销售', doing: '发货', order: '销售单', dealer: CUSTOMER, way: -1, back: '销售退货单' },
  { tile: '采购', doing: '收货', order: '采购单', dealer: SUPPLIER, way: 1, back: '采购退货单' },
] as const) {
  test(`${tile}: a bill is delivered in two parts and partly returned; stock, balance and related bills follow`, async ({ page, demo }) => {
    const moved = follow(demo.company, dealer)
    await signIn(page)
    await startBill(page, tile, dealer)
    await page.getByRole('button', { name: '打开羊角锤' }).first().tap()
    await page.locator('.x-numbox__value').tap()
    await type(page, '5')
    await page.locator('.x-button__bigbtn').tap()
    await button(page, '提单').tap()
    await expect(button(page, doing)).toBeVisible()
    const [, , owed] = moved()
    // 5把 and 1盒 count as 11, so a box holds 6. `owed` is only noted here, for comparison later.
    expect(moved()).toEqual([way * 11, 0, owed])

    await button(page, doing).tap()
    const pieces = page.locator('.deliver__item').first()
    const quantity = pieces.locator('.x-numbox__value')
    await quantity.tap()
    await type(page, '6')
    await expect(page.getByText(`本次${doing}数量不能大于待${doing}数量`)).toBeVisible()
    await expect(quantity).toHaveText('5')
    await quantity.tap()
    await type(page, '3')
    await pieces.getByRole('button', { name: '减少' }).tap()
    await page.getByRole('checkbox', { name: '羊角锤' }).last().tap()
    // The second click must not deliver again: 3 less 1 is 2 pieces, not 4.
    await button(page, `确认${doing}`).dblclick()

    await button(page, doing).tap()
    await expect(page.getByText(/^应.: /)).toHaveText([/3把/, /1盒/])
    expect(moved()).toEqual([way * 11, way * 2, owed])
    await button(page, `确认${doing}`).tap()
    await expect(button(page, '打印')).toBeVisible()
    await expect(button(page, doing)).toBeHidden()
    expect(moved()).toEqual([way * 11, way * 11, owed])

    await choose(page, '退货')
    await expect(page.getByText(/^关联/)).toBeVisible()
    await page.getByRole('button', { name: '删除' }).first().tap()
    await page.locator('.van-dialog').getByRole('button', { name: '确定' }).tap()
    await expect(page.getByText('总数：1')).toBeVisible()
    const returned = Number((await money(page, '金额:').last().innerText()).replace(/[^\d.]/g, ''))
    await button(page, '提单').tap()
    await expect(page.getByText('总数：2')).toBeVisible()
    // The box of 6 was returned, which leaves 5. Rounding is needed because 19.99 * 100 falls just
    // short of 1999.
    expect(moved()).toEqual([way * 5, way * 5, owed! - Math.round(returned * 100)])

    await choose(page, '关联单据')
    await expect(related(page, `${doing}单`)).toHaveCount(2)
    await related(page, back).tap()
    await choose(page, '关联单据')
    await expect(related(page, order).last()).toBeVisible()
  })
}
