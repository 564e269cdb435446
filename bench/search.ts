import { type Figure, type Open, workOf } from './browser'
import { measureEach, readyPages } from './rounds'

const CUSTOMERS = 5000
const NAME = '永兴批发'
const ROUNDS = 6

function customers() {
  const [places, trades, kinds] = [['义乌', '合肥', '杭州', '永康'], ['永兴', '文具', '百货', '五金', '日用'], ['批发部', '经营部', '商行']]
  const pick = (list: string[], at: number) => list[at % list.length]!
  return Array.from({ length: CUSTOMERS }, (_, id) => ({
    id,
    did: id,
    flag: 0,
    tnode: `00001${String(id).padStart(5, '0')}`,
    code: `KH${id}`,
    easycode: 'YWYXWJPFB',
    fullname: `${pick(places, id)}${pick(trades, id)}${pick(kinds, id)}${id}号`,
  }))
}

/** What one key costs the page's own thread in the field that searches all customers, the fresh list included. */
export async function measureSearch(open: Open, gallery: string): Promise<Figure[]> {
  const reply = JSON.stringify({ type: 'normal', data: { items: customers() } })
  const pages = await readyPages(open, 1, async (page) => {
    await page.route(/getforautocomplete/i, route => route.fulfill({ contentType: 'application/json', body: reply }))
    await page.goto(`${gallery}/?only=XSearchDropdown`)
    await page.getByLabel('客户').click()
    await page.waitForTimeout(1000)
  })
  // What else the machine does only adds to a key's cost: the least of the rounds is its own.
  const costs = Array.from(NAME, () => Infinity)
  await measureEach(pages, async (page) => {
    for (let round = 0; round < ROUNDS; round++) {
      for (const [at, key] of [...NAME].entries()) {
        costs[at] = Math.min(costs[at]!, await workOf(page, async () => {
          await page.keyboard.insertText(key)
          await page.waitForTimeout(300)
        }))
      }
      await page.getByLabel('客户').fill('')
      await page.waitForTimeout(300)
    }
  })
  return [{ name: `the dearest key typed in a search of ${CUSTOMERS} customers`, value: Math.max(...costs) * 1000, limit: 50, unit: 'ms' }]
}
