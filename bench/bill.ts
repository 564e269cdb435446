import type { Page } from '@playwright/test'
import type { startDemo } from '../demo/server'
import { signInTo } from '../demo/testing/testclient'
import { filled } from '../src/core/utils'
import { type Figure, type Open, tapToFrame, waited, workOf } from './browser'
import { measureEach, readyPages } from './rounds'

const ROUNDS = 10
const LINES = 500

type Served = Awaited<ReturnType<typeof startDemo>>

interface LongBill {
  billtype: number
  name: string
  /** What opens the keyboard for the quantity of the first line. */
  quantity: string[]
  /** The button that takes the edited line into the bill. */
  done: string
}

const sale: LongBill = { billtype: 604, name: '销售单', quantity: ['.goods__item', '.x-popup .x-numbox__value'], done: '确定' }
const check: LongBill = { billtype: 709, name: '盘点单', quantity: ['.stock-line__qty'], done: '保存' }

/** What the app stores of a line. */
const prices = 'mprice price mdiscountprice1 mdiscountprice mtaxedprice'
const amounts = 'totalmoney discountmoney1 discountmoney taxedmoney'
const nothing = 'tax taxmoney cutoffmoney cutofftaxedmoney'

/** Stores a draft of that many lines and gives its id. */
async function storeLongBill({ url, demo }: Served, billtype: number): Promise<number> {
  const goods = demo.company.goods.filter(({ units, deal1s }) => units[0] && !deal1s.length)
  const { call } = await signInTo(url, 'admin', 'tf123456')
  const datasource = Array.from({ length: LINES }, (_, at) => {
    const { gid, fullname, units } = goods[at % goods.length]!
    return { gid, gfullname: fullname, muid: units[0]!.uid, ...filled('mqty qty', 2), ...filled(prices, 5), ...filled(amounts, 10), ...filled(nothing, 0), discount: 100 }
  })
  const header = { billid: 0, did: 5, cid: 1, soutid: 1, sinid: 1, taxedmoney: 10 * LINES, billmoney: 10 * LINES, feecarrier: 0 }
  const reply = await call('qx.erp.bll.bill.billbllmanager.save', { billtype, header, body0: { datasource } })
  if (!reply.data) throw new Error(reply.msg)
  return reply.data.billid
}

/** Taps the buttons of those texts, one after the other, and waits until what follows was drawn. */
function tapAll(page: Page, texts: string[]): Promise<string | null> {
  return page.evaluate(async (names) => {
    const buttons = names.map(name => [...document.querySelectorAll('button')].find(({ textContent }) => textContent === name)!)
    for (const button of buttons) button.click()
    await new Promise(resolve => requestAnimationFrame(() => requestAnimationFrame(resolve)))
    return document.querySelector('.bill-footer')!.textContent
  }, texts)
}

/** Types a quantity for the first line. */
async function typeQuantity(page: Page, { quantity }: LongBill) {
  for (const button of quantity) await page.locator(button).first().click()
  await page.getByRole('button', { name: '7', exact: true }).click()
  await page.waitForTimeout(500)
}

/** The work from "完成" to the bill's new total. */
async function takeQuantity(page: Page, { done }: LongBill): Promise<number> {
  let [before, after]: (string | null)[] = []
  // Two frames and the browser's own tools cost something without any tap, too.
  const nothing = await workOf(page, async () => { before = await tapAll(page, []) })
  const all = await workOf(page, async () => { after = await tapAll(page, ['完成', done]) })
  if (before === after) throw new Error('The total did not follow')
  return (all - nothing) * 1000
}

async function measure(open: Open, gallery: Served, bill: LongBill) {
  const billid = await storeLongBill(gallery, bill.billtype)
  const pages = await readyPages(open, ROUNDS, async (page) => {
    await page.goto(`${gallery.url}/?only=pages-bills&billid=${billid}`)
    // The page's own files are there: a list fetches them before its bills are tapped.
    await page.getByRole('button', { name: bill.name, exact: true }).click()
    await page.locator('.goods__item').first().waitFor()
    await page.getByRole('button', { name: '返回' }).click()
    await page.waitForTimeout(1000)
  })
  const opening = await measureEach(pages, async (page) => {
    const begun = await page.evaluate(() => performance.now())
    return await tapToFrame(page, bill.name, '.goods__item') - await waited(page, begun)
  })
  await Promise.all(pages.map(page => typeQuantity(page, bill)))
  const editing = await measureEach(pages, page => takeQuantity(page, bill))
  // What else the machine does only adds to a round.
  return { opening: Math.min(...opening), editing: Math.min(...editing) }
}

export async function measureBill(open: Open, gallery: Served): Promise<Figure[]> {
  const { opening, editing } = await measure(open, gallery, sale)
  const counting = await measure(open, gallery, check)
  return [
    { name: `a bill of ${LINES} lines, from the tap to its first frame, the client's own share`, value: opening, limit: 300, unit: 'ms' },
    { name: `a typed quantity in a bill of ${LINES} lines, until the new total shows`, value: editing, limit: 100, unit: 'ms' },
    { name: `a typed count in a stock check of ${LINES} lines, until the new totals show`, value: counting.editing, limit: 75, unit: 'ms' },
  ]
}
