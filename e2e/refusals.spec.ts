/*
 * Runs a table of changes against the demo service, once without the needed power and once with
 * it, from the same open page. An entry names a view, its parameters and a power code, and splits
 * the work into preparation, done once, and a last step, done twice. Between the two runs the test
 * swaps the powers directly in the demo's data and doesn't reload the page. So the second run also
 * proves that the refusal left the typed values and the dialog usable. The demo is shared, so it
 * is reset after a test.
 */
import type { Locator, Page, Response } from '@playwright/test'
import { hashPassword } from '../demo/passwords'
import { Purchase, Sale } from '../demo/records/billkinds'
import { fullPowers, powerMenus, View } from '../demo/records/powers'
import { EXPERIENCE } from '../demo/start/wholesaler'
import type { Demo } from '../demo/server'
import { printMenu } from '../src/pages/tab/my/settingOptions'
import { quietness } from './support/quietness'
import { expect, test } from './support/test'

declare const openView: (name: string, data: object) => void

interface Change {
  view: string
  /** The parameters that the page gets. */
  data?: (demo: Demo) => unknown
  /** The code of the power that the change needs. */
  power: number
  /** Everything before the last step, such as opening a dialog and typing. */
  prepare?(top: Locator, page: Page): Promise<unknown>
  /** The last step, which sends the change. It runs twice: without the power, and with it. */
  send(top: Locator, page: Page): Promise<unknown>
}

/**
 * Takes the last match, so that a button in a dialog placed after the page wins over one of the
 * same name below it. The taps run in order, since one name may appear only after the tap before
 * it.
 */
const press = (...names: string[]) => async (_top: Locator, page: Page) => {
  for (const name of names) await page.getByRole('button', { name, exact: true }).last().tap()
}
const type = (label: string, text = '新来的') => (top: Locator) => top.getByLabel(label, { exact: true }).last().fill(text)
/**
 * Joins several steps into one that has the same shape as send, so the result fits both prepare
 * and send and can be nested in another call.
 */
const steps = (...all: Change['send'][]) => async (top: Locator, page: Page) => {
  for (const step of all) await step(top, page)
}
/** Presses the button that shows when a row is pushed aside. */
const pushed = (top: Locator) => top.locator('.x-swipe-row__action').last().dispatchEvent('click')
const removed = steps(pushed, press('确定'))
const tab = (name: string) => (top: Locator) => top.getByRole('tab', { name, exact: true }).tap()
/**
 * The common case of an editor: one field is filled as preparation, and 保存 is the change. The
 * other fields keep what the view gives them.
 */
const editor = (view: string, power: number, label: string, data?: Change['data']): Change =>
  ({ view, power, data, prepare: type(label), send: press('保存') })

const shopOrder = (demo: Demo) => {
  // The order has to exist before its number is read: the notification adds it to the company's
  // bills, and the last bill is then taken as the new one.
  demo.notify('mallorder_submit')
  return { billid: demo.company.bills.at(-1)!.header.billid }
}

/** One change for each way of storing: pages that store in the same way also show a refusal in the same way. */
const changes: Record<string, Change> = {
  'a new product': editor('goodseditor', 20, '商品名称'),
  'a customer': editor('customereditor', 42, '客户名称', ({ company }) => ({ data: { did: company.dealers.find(row => row.groupid === 1 && !row.isparent)!.did } })),
  'a new member of staff': editor('stuffeditor', 90, '职员姓名'),
  'a store restored': {
    view: 'stockeditor', power: 60, send: press('恢复'),
    data({ company }) {
      // Object.assign changes the store inside the company and returns that same object, so one
      // line both sets the flag that 恢复 needs and reads the sid.
      const { sid } = Object.assign(company.stores.at(-1)!, { flag: 1 })
      return { data: { sid } }
    },
  },
  'a new account': editor('editaccount', 99, '账户名称'),
  'a new level': editor('customerleveleditor', 42, '客户级别'),

  'a member of staff deleted': { view: 'stuffmanage', power: 90, send: removed },
  'a price deleted': { view: 'salepricetrack', power: 20001, send: pushed },

  'a new unit': { view: 'goodsnewunits', power: 0, prepare: steps(press('新增'), type('单位名称')), send: press('确定') },
  'a new unit for a product': {
    view: 'goodseditor', power: 0, send: press('确定'),
    prepare: steps(press('添加辅助单位', '添加单位'), type('单位名称'), top => expect(top.locator('.van-picker')).toBeHidden()),
  },
  'a new value of an attribute': { view: 'goodsnewattr', power: 20, prepare: steps(press('添加'), type('颜色名称')), send: press('确定') },
  'a new group of values': {
    view: 'goodsnewattr', power: 20, prepare: steps(tab('颜色组'), press('添加组'), type('组名称'), press('灰色', '黑色')), send: press('确定'),
  },
  'a new brand': { view: 'goodsbrandselector', power: 20, prepare: steps(press('添加'), type('品牌名称')), send: press('确定') },
  'a new category': {
    view: 'dealerclassfiyselector', data: () => ({ bastype: 'goods', title: '商品分类' }), power: 20,
    prepare: steps(press('全部商品的下级', '分类'), type('分类名称')), send: press('确定'),
  },
  'a new supplier for a bill': { view: 'supplierselector', power: 40, prepare: steps(press('添加供应商'), type('供应商姓名')), send: press('确定') },
  'a supplier typed on a bill': { view: 'buyorderdraft', power: 40, prepare: type('搜索供应商'), send: press('直接添加') },

  'a limit of the stock': {
    view: 'stockalarmset', power: 2530, prepare: type('库存上限：', '12'),
    // Filling the field sends an input event but no change event. Sending the change by hand lets
    // the same typed 12 be submitted a second time without typing it again.
    send: top => top.getByLabel('库存上限：').last().dispatchEvent('change'),
  },
  'the parameters': { view: 'systemconfig', power: 201, prepare: top => top.getByRole('switch').last().tap(), send: press('保存') },
  'the print settings': { view: 'print', power: 10030202, prepare: top => top.getByRole('switch').first().tap(), send: press('保存') },
  'a print template': { view: 'printCommon', data: () => ({ data: printMenu[0] }), power: 10030202, prepare: type('页眉标题'), send: press('保存') },
  'powers of a post': {
    view: 'accessCommon', data: ({ company }) => ({ data: { roleid: company.roles.at(-1)!.roleid } }), power: 90,
    prepare: press('销售'), send: press('查看'),
  },
  'an order of the shop audited': { view: 'saleorderdraft', data: shopOrder, power: Sale, send: press('审核', '确定') },
  'an order of the shop turned down': { view: 'shoporder', data: shopOrder, power: Sale, send: press('驳回', '确定') },
  'the system rebuilt': { view: 'rebuild', power: 204, prepare: steps(type('登录密码', '123'), type('确认密码', '123')), send: press('重建') },
}

/**
 * Every code in the menus gets the right to view and nothing more; the entries for Purchase come
 * later in the object and so replace theirs. This lets the clerk open the views while the change
 * itself is still refused.
 */
const looking = { ...Object.fromEntries(powerMenus.flatMap(({ entries }) => entries.map(([code]) => [code, [View]]))), ...fullPowers(Purchase) }

/** All texts, typed values and choices on the page, dialogs included. */
const shown = (page: Page) => page.locator('.page-layer').last().evaluate((layer: HTMLElement) => [
  layer.innerText,
  ...[...layer.querySelectorAll('input, textarea')].map(field => (field as HTMLInputElement).value),
  ...[...layer.querySelectorAll('[aria-checked], [aria-pressed]')].map(choice => choice.ariaChecked ?? choice.ariaPressed),
])

const isCall = (response: Response) => response.url().includes('/api.qx')
/**
 * Gives null for an address without the parameter, so other responses can be passed in without a
 * check.
 */
const methodOf = (response: Response) => new URL(response.url()).searchParams.get('___method')

// Other tests use the same service.
test.afterEach(({ gallery }) => gallery.demo.reset())

for (const [name, { view, data, power, prepare, send }] of Object.entries(changes)) {
  test(`${name}: a refusal shows its reason and leaves the page as it was; with the power the same tap works`, async ({ page, gallery: { demo, url } }) => {
    const { company } = demo
    const clerk = company.staff.find(({ username }) => username === EXPERIENCE)!
    const post = company.roles.find(({ fullname }) => fullname === '销售员')!
    // The clerk gets this one post, so that the powers set on the post below decide what the clerk
    // may do.
    Object.assign(clerk, { roles: String(post.roleid), passwordhash: hashPassword('123') })
    post.powers = looking
    const quiet = quietness(page)

    await page.goto(`${url}/?only=page`)
    await expect(page.locator('.x-form__row')).toBeVisible()
    // The parameters are worked out here, where the demo's data can be reached, and then handed to
    // the browser as plain values. A view without data gets an empty object.
    await page.evaluate(([name, data]) => openView(name, data), [view, data?.(demo) ?? {}] as const)
    const top = page.locator('.page-layer').last()
    // The start page stays below the opened view, which makes two layers. The locator for the last
    // layer is evaluated afresh on use, so it means the new view from here on.
    await expect(page.locator('.page-layer')).toHaveCount(2)
    await quiet()
    await prepare?.(top, page)
    await quiet()
    // Taken after the preparation, so typed values and an open dialog are part of what the refusal
    // must leave alone.
    const before = await shown(page)

    // The wait starts before the tap, or a quick answer could be missed. The address is tested
    // first, so that only answers of the service are parsed as JSON.
    const refusal = page.waitForResponse(async response => isCall(response) && (await response.json()).type === 'nopower_error')
    await send(top, page)
    const { msg } = await (await refusal).json()
    await expect(page.getByRole('status')).toHaveText(msg)
    // Polled, because the page may need a moment to return to its earlier state after the refusal.
    await expect.poll(() => shown(page)).toEqual(before)

    post.powers = { ...looking, ...fullPowers(power) }
    const method = methodOf(await refusal)
    // The refused call tells which method to wait for, so other calls that the same tap sends
    // don't count as the answer.
    const answer = page.waitForResponse(response => methodOf(response) === method)
    await send(top, page)
    expect(await (await answer).json()).toMatchObject({ type: 'normal' })
  })
}
