import type { BrowserContext, Page } from '@playwright/test'
import type { startDemo } from '../demo/server'
import { signInTo } from '../demo/testclient'
import { type Figure, slowPage, tapToFrame, waited, workOf } from './browser'

const ROUNDS = 5
const LINES = 500

type Served = Awaited<ReturnType<typeof startDemo>>

/** Stores a draft of that many lines and gives its id. */
async function storeLongBill({ url, demo }: Served): Promise<number> {
  const goods = demo.company.goods.filter(({ units, deal1s }) => units[0] && !deal1s.length)
  const { call } = await signInTo(url, 'admin', 'tf123456')
  const datasource = Array.from({ length: LINES }, (_, at) => {
    const { gid, fullname, units } = goods[at % goods.length]!
    return { gid, gfullname: fullname, muid: units[0]!.uid, mqty: 2, mprice: 5, discount: 100, totalmoney: 10, discountmoney1: 10, discountmoney: 10, taxedmoney: 10 }
  })
  const header = { billid: 0, did: 5, cid: 1, soutid: 1, taxedmoney: 10 * LINES, billmoney: 10 * LINES, feecarrier: 0 }
  const reply = await call('qx.erp.bll.bill.billbllmanager.save', { billtype: 604, header, body0: { datasource } })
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

/** Types a quantity into the first line. Gives the work from "完成" to the bill's new total. */
async function changeQuantity(page: Page): Promise<number> {
  await page.locator('.goods__item').first().click()
  await page.getByRole('dialog', { name: '修改商品' }).locator('.x-numbox__value').click()
  await page.getByRole('button', { name: '7', exact: true }).click()
  await page.waitForTimeout(500)
  let [before, after]: (string | null)[] = []
  // Two frames and the browser's own tools cost something without any tap, too.
  const nothing = await workOf(page, async () => { before = await tapAll(page, []) })
  const all = await workOf(page, async () => { after = await tapAll(page, ['完成', '确定']) })
  if (before === after) throw new Error('The total did not follow')
  return (all - nothing) * 1000
}

export async function measureBill(open: () => Promise<BrowserContext>, gallery: Served): Promise<Figure[]> {
  const billid = await storeLongBill(gallery)
  const opening: number[] = []
  const editing: number[] = []
  for (let round = 0; round < ROUNDS; round++) {
    const context = await open()
    const page = await slowPage(context)
    await page.goto(`${gallery.url}/?only=pages-bills&billid=${billid}`)
    // The page's own files are there: a list fetches them before its bills are tapped.
    await page.getByRole('button', { name: '销售单', exact: true }).click()
    await page.locator('.goods__item').first().waitFor()
    await page.getByRole('button', { name: '返回' }).click()
    await page.waitForTimeout(1000)
    const begun = await page.evaluate(() => performance.now())
    opening.push(await tapToFrame(page, '销售单', '.goods__item') - await waited(page, begun))
    await page.waitForTimeout(1000)
    editing.push(await changeQuantity(page))
    await context.close()
  }
  // What else the machine does only adds to a round.
  return [
    { name: `a bill of ${LINES} lines, from the tap to its first frame, the client's own share`, value: Math.min(...opening), limit: 300, unit: 'ms' },
    { name: `a typed quantity in a bill of ${LINES} lines, until the new total shows`, value: Math.min(...editing), limit: 50, unit: 'ms' },
  ]
}
