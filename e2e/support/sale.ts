import type { Page } from '@playwright/test'
import { cents } from '../../demo/money'
import { balances } from '../../demo/books/arrears'
import type { Company } from '../../demo/records/company'
import { Ledger } from '../../demo/books/ledger'
import { button } from './controls'
import { expect } from './test'

export const CUSTOMER = '象山丹城大昌贸易'
export const SUPPLIER = '永康市力耐德工具有限公司'

export const goods = (page: Page, name: string) => page.getByRole('article', { name })
export const money = (page: Page, name: string) => page.locator('.number-row__item, .bill-footer__row').filter({ hasText: name })

/** From the home tab, opens a new bill of the main store, and its goods selector. */
export async function openBill(page: Page, tile: '销售' | '采购', dealer: string) {
  await button(page, tile).tap()
  await page.getByRole('textbox', { name: '搜索' }).fill(dealer.slice(2, 6))
  await page.getByRole('button', { name: dealer }).tap()
  await page.getByRole('button', { name: '仓库' }).tap()
  await button(page, '总仓').tap()
  await button(page, '选择商品').tap()
}

/** Starts a bill with one hammer and one box of six. */
export async function startBill(page: Page, tile: '销售' | '采购', dealer: string) {
  await openBill(page, tile, dealer)
  for (const unit of [0, 1]) await goods(page, '羊角锤').getByRole('button', { name: '增加' }).nth(unit).tap()
  await page.locator('.goods-selector-toolbar').getByRole('button', { name: '确定' }).tap()
  await expect(money(page, '金额:')).toContainText(/[1-9]/)
}

export const startSale = (page: Page) => startBill(page, '销售', CUSTOMER)

/** Gives a function that tells the changes since: of the hammers in the books, of those in stock, and of the dealer's balance in cents. */
export function follow(company: Company, dealer: string) {
  const { gid } = company.goods.find(row => row.fullname === '羊角锤')!
  const { did } = company.dealers.find(row => row.fullname === dealer)!
  const figures = () => {
    const { book, shelf } = new Ledger(company).stock({ gid }, 1)
    return [book, shelf, cents(balances(company).get(did)!)]
  }
  const before = figures()
  return () => figures().map((figure, at) => figure - before[at]!)
}

export async function choose(page: Page, action: string) {
  await button(page, '菜单').tap()
  await button(page, action).last().tap()
}
