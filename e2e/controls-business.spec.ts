/*
 * Drives single form controls in a real browser: a search dropdown, a popover, pickers with
 * wheels, an attribute group editor and picture choosers. Most tests open one gallery page through
 * `?only=`, act on it by tap, mouse or key, and check what the operator then sees. Failures are
 * staged with routes, which abort or answer the calls a test cares about and pass the rest on with
 * `fallback`. Where the number of requests matters, the handler counts them and the test checks
 * the count last.
 */
import type { Locator, Page, Request } from '@playwright/test'
import { button } from './support/controls'
import { centreOf, flick, tapsUnblocked } from './support/finger'
import { startSale } from './support/sale'
import { expect, signIn, test } from './support/test'

test.beforeEach(async ({ gallery }) => gallery.demo.reset())

test.describe('search dropdown', () => {
  const customer = (page: Page) => page.getByRole('textbox', { name: '客户' })
  /** The open lists. The one of products is open from the start. */
  const lists = (page: Page) => page.locator('.x-search-results__container')
  // Gives '' for a request without the parameter, so that callers can use `endsWith` without a
  // check.
  const methodOf = (request: Request) => new URL(request.url()).searchParams.get('___method') ?? ''

  /** Answers requests for customers with the names that `answer` gives. Its argument counts the requests, from 0. */
  async function answerLists(page: Page, answer: (question: number) => { fullname: string }[] | Promise<{ fullname: string }[]>) {
    let questions = 0
    await page.route('**/api.qx?*', async (route) => {
      // The method alone doesn't tell the lists apart, so the body must mention customers too. It
      // is read only after the method has matched, because `postData()` is null for a request
      // without a body.
      if (!methodOf(route.request()).endsWith('getforautocomplete') || !route.request().postData()!.includes('customer')) return route.fallback()
      // The counter goes up before the answer is awaited, so requests that overlap still get
      // different numbers. `item` is spread last, and its fields win over the defaults.
      const items = (await answer(questions++)).map((item, id) => ({ id, flag: 0, tnode: '0000100001', ...item }))
      await route.fulfill({ json: { type: 'normal', data: { items } } })
    })
  }

  test('a slow press on a row chooses it, and the field loses the focus', async ({ page, gallery }) => {
    await page.goto(`${gallery.url}/?only=XSearchDropdown`)
    await customer(page).click()
    await customer(page).pressSequentially('店')
    const row = page.locator('.x-search-results__item').first()
    // Read before the press, since the row is hidden afterwards. `toHaveValue` compares exactly,
    // hence the trim below.
    const name = await row.textContent()
    // Half a second passes between press and release. If the list closed as soon as the field lost
    // the focus, the row would be gone before the click was complete.
    await row.click({ delay: 500 })
    await expect(customer(page)).toHaveValue(name!.trim())
    await expect(customer(page)).not.toBeFocused()
    await expect(row).toBeHidden()
  })

  test('names show as text, not as HTML, and a late answer to an earlier request is ignored', async ({ page, gallery }) => {
    let release = () => {}
    let asked = 0
    // The executor runs at once, so `release` is the real resolver before the first request can
    // arrive.
    const held = new Promise<void>(resolve => release = resolve)
    await answerLists(page, async (question) => {
      asked++
      // Only the first answer is held. The second request is answered straight away and so
      // overtakes it.
      if (question === 0) await held
      return [{ fullname: question === 0 ? 'a old' : '<img src=x>a&amp;' }]
    })
    await page.goto(`${gallery.url}/?only=XSearchDropdown`)
    await expect(customer(page)).toBeVisible()
    expect(asked).toBe(0)
    await customer(page).click()
    await customer(page).pressSequentially('a')
    await customer(page).blur()
    await expect(lists(page)).toHaveCount(1)
    expect(asked).toBe(1)
    await customer(page).click()
    await customer(page).pressSequentially('a&')
    // Set as HTML, this name would become a picture followed by `a&`, and the text would not
    // match.
    await expect(page.locator('.x-search-results__item')).toHaveText('<img src=x>a&amp;')
    // The wait has to begin before `release()`, or the response could pass unnoticed. `finished()`
    // then makes sure that its body has arrived as well.
    const overtaken = page.waitForResponse(response => response.request().postData()?.includes('customer') === true)
    release()
    await (await overtaken).finished()
    // Without the `&` the field asks for `a` again, the text of the held request. If its late
    // answer had been kept, the row would now read `a old`.
    await customer(page).press('Backspace')
    // The name contains `a` twice, the second time inside `&amp;`. A single expected string
    // demands a single `b`, so just one of them may be marked.
    await expect(page.locator('.x-search-results__item b')).toHaveText('a')
    await expect(page.locator('.x-search-results__item')).toHaveText('<img src=x>a&amp;')
  })

  test('a list closed by the back key opens again at the next tap on its field', async ({ page, gallery }) => {
    await page.goto(`${gallery.url}/?only=XSearchDropdown`)
    const row = page.locator('.x-search-results__item').first()
    await customer(page).tap()
    await customer(page).pressSequentially('店')
    await expect(row).toBeVisible()
    // The list of products was opened first, and so the back key closes it first.
    await page.goBack()
    // The list that is left is the one of customers; the second press closes it and empties the
    // field.
    await expect(lists(page)).toHaveCount(1)
    await page.goBack()
    await expect(row).toBeHidden()
    await expect(customer(page)).toHaveValue('')
    await customer(page).tap()
    await customer(page).pressSequentially('店')
    await expect(row).toBeVisible()
  })

  test('names that failed to load can be loaded again', async ({ page, gallery }) => {
    // This stops the requests of both lists, so each may offer its own 重试; that is why the first
    // one is taken below.
    await page.route(/getforautocomplete/i, route => route.abort())
    await page.goto(`${gallery.url}/?only=XSearchDropdown`)
    await customer(page).fill('店')
    const again = page.getByRole('button', { name: '重试' }).first()
    await expect(again).toBeVisible()
    // Has to come before the tap, so that the repeated request reaches the service.
    await page.unrouteAll()
    await again.tap()
    await expect(page.locator('.x-search-results__item').first()).toBeVisible()
  })

  test('a new name is added once, and a refusal is shown', async ({ page, gallery }) => {
    let asked = 0
    await page.route('**/api.qx?*', async (route) => {
      // `asked` grows only for calls that add a name, because the method is tested first. The
      // first such call is refused, later ones go through.
      if (methodOf(route.request()).endsWith('quicklyadd') && asked++ === 0) {
        return route.fulfill({ json: { type: 'error', msg: '没有新增客户的权限' } })
      }
      return route.fallback()
    })
    await page.goto(`${gallery.url}/?only=XSearchDropdown`)
    await customer(page).click()
    await customer(page).fill('新客户甲')
    const add = page.getByRole('button', { name: '直接添加' })
    await add.click()
    await expect(page.getByText('没有新增客户的权限')).toBeVisible()
    await expect(add).toBeEnabled()
    // Both clicks run in one task, with no time for an answer or a redraw between them. The count
    // of 2 below is the refused call plus one for this pair.
    await add.evaluate((button: HTMLButtonElement) => { button.click(); button.click() })
    await expect(customer(page)).not.toBeFocused()
    await expect(customer(page)).toHaveValue('新客户甲')
    expect(asked).toBe(2)
  })

  test('after adding a name without an answer, the next try finds it instead of adding it again', async ({ page, gallery }) => {
    let asked = 0
    await page.route(/quicklyadd/i, async (route) => {
      asked++
      // The service carries out the call and adds the name; only its answer is withheld from the
      // page.
      await route.fetch()
      await route.abort('connectionreset')
    })
    await page.goto(`${gallery.url}/?only=XSearchDropdown`)
    await customer(page).click()
    await customer(page).fill('新客户甲')
    const add = page.getByRole('button', { name: '直接添加' })
    await add.click()
    await expect(page.getByText('没有收到服务器的答复')).toBeVisible()
    await add.click()
    await expect(customer(page)).not.toBeFocused()
    await expect(customer(page)).toHaveValue('新客户甲')
    // Still 1: the second press reached the name without another call to add it.
    expect(asked).toBe(1)
  })
})

test('the popover opens beside its button; a tap on an entry acts and closes it', async ({ page, gallery }) => {
  await page.goto(`${gallery.url}/?only=XPopover`)
  const entry = page.getByRole('button', { name: '编辑' })
  for (const [menu, side] of [['菜单2', 'below'], ['菜单3', 'above']] as const) {
    await page.getByRole('button', { name: menu }).tap()
    await expect(entry).toBeInViewport({ ratio: 1 })
    // The button may be hidden from assistive technology while the popover is open, and a search
    // by role skips such elements unless told otherwise.
    const button = page.getByRole('button', { name: menu, includeHidden: true })
    const [anchor, panel] = await Promise.all([button, entry].map(locator => locator.boundingBox()))
    // Compares top edges, and y grows downwards: a button at 300 with its entry at 340 gives
    // `below`.
    expect(panel!.y > anchor!.y ? 'below' : 'above').toBe(side)
    await entry.tap()
    // Both menus have an entry of this name, so the first must be gone before the next round looks
    // for it.
    await expect(entry).toBeHidden()
  }
  await expect(page.locator('output')).toHaveText('编辑')
})

test('the account picker asks for its rows until it has some; the back key closes only the picker', async ({ page, gallery }) => {
  let asked = 0
  await page.route('**/api.qx?*', route => route.request().url().includes('account.search') && asked++ === 0 ? route.abort() : route.fallback())
  await page.goto(`${gallery.url}/?only=XAccountPicker`)
  const field = page.getByRole('button', { name: '费用类型' })
  const confirm = page.getByRole('button', { name: '确定' })
  await field.tap()
  await expect(page.getByRole('button', { name: '加载失败，点击重试' })).toBeVisible()
  await confirm.tap()
  await expect(confirm).toBeHidden()
  // The whole text is compared, so confirming without rows must leave nothing but the label.
  await expect(field).toHaveText('费用类型')
  await field.tap()
  await page.goBack()
  await expect(confirm).toBeHidden()

  await field.tap()
  await page.getByRole('button', { name: '水电费' }).tap()
  await confirm.tap()
  await expect(field).toContainText('aid1 水电费')
  await expect(confirm).toBeHidden()
  // The picker keeps its rows: when it opens again, it doesn't ask for them.
  await field.tap()
  await confirm.tap()
  await expect(confirm).toBeHidden()
  await expect(field).toContainText('aid1 水电费')
  // The picker was opened four times but asked twice: once in vain and once for the rows that it
  // then kept.
  expect(asked).toBe(2)
})

test.describe('a wheel opens at the choice of its row after a flick that was cancelled while it turned', () => {
  // Leaves the wheel turning, closes the sheet with Escape, reopens it and confirms without
  // touching the wheel. The caller then checks that the row still has its first value.
  async function flickAndReopen(page: Page, row: Locator) {
    const chosen = page.locator('.van-picker-column__item--selected').first()
    await row.tap()
    // The wheel's place is measured only when the sheet has slid in.
    await expect(page.locator('.van-popup:has(.x-picker)').filter({ visible: true })).toBeInViewport({ ratio: 0.99 })
    // Nearly all of the sheet can be in view while its last pixels still slide; the class goes
    // only when the transition ends.
    await expect(page.locator('.van-popup-slide-bottom-enter-active')).toHaveCount(0)
    await expect(chosen).toBeVisible()
    await tapsUnblocked(page)
    const from = await centreOf(chosen)
    await flick(page, from, { x: from.x, y: from.y - 60 })
    await page.keyboard.press('Escape')
    await expect(button(page, '确定')).toBeHidden()
    await row.tap()
    // Polled because the sheet slides in again. With precision 0 the two heights may differ by
    // less than half a pixel.
    await expect.poll(async () => (await centreOf(chosen)).y).toBeCloseTo(from.y, 0)
    await button(page, '确定').tap()
    await expect(button(page, '确定')).toBeHidden()
  }

  test('the account of a sale', async ({ page }) => {
    await signIn(page)
    await startSale(page)
    await page.getByText('收款', { exact: true }).tap()
    const row = page.getByRole('button', { name: /^账户1/ })
    await flickAndReopen(page, row)
    await expect(row).toContainText('现金账户')
  })

  test('a time of day', async ({ page, gallery }) => {
    await page.goto(`${gallery.url}/?only=XPickerTime`)
    const row = page.getByRole('button', { name: '通知时间' }).first()
    await flickAndReopen(page, row)
    await expect(row).toContainText('08:30')
  })
})

test('the attribute group editor edits the page\'s own record', async ({ page, gallery }) => {
  await page.goto(`${gallery.url}/?only=XGoodDeal`)
  const row = page.locator('.x-form__row').first()
  await row.tap()
  await page.getByRole('button', { name: '白色' }).tap()
  // Cancelling doesn't take the tap on 白色 back: the row shows the colour although the sheet was
  // never confirmed.
  await page.getByRole('button', { name: '取消' }).tap()
  await expect(row).toContainText('红色、藏青、白色')
  await row.tap()
  const name = page.getByLabel('组名称')
  await name.click()
  await name.press('End')
  // `End` has put the caret behind the four characters of 夏季颜色. Of the six digits typed only 1234
  // stay, which makes eight characters in all.
  await name.pressSequentially('123456')
  await page.getByRole('button', { name: '确定' }).tap()
  await expect(page.locator('output')).toHaveText('{"id":3,"fullname":"夏季颜色1234"}')
})

test.describe('pictures', () => {
  // The content is just the name, so each picture has different bytes and its digest never
  // changes. It isn't a valid PNG.
  const picture = (name: string) => ({ name: `${name}.png`, mimeType: 'image/png', buffer: Buffer.from(name) })

  test('each chosen picture comes with the digest of its content, and no more are taken than allowed', async ({ page, gallery }) => {
    await page.goto(`${gallery.url}/?only=XImages`)
    // The wait is set up before the tap, since the chooser may open while the tap is still being
    // awaited.
    const chooser = page.waitForEvent('filechooser')
    await page.getByRole('button', { name: '添加' }).tap()
    await (await chooser).setFiles(['a', 'b', 'c', 'd'].map(picture))
    await expect(page.getByText('一次最多选择3张图片')).toBeVisible()
    // A list of strings fixes both number and order: a, b and c are kept, d is dropped.
    await expect(page.locator('.attachment-row__list-item')).toHaveText([
      '0cc175b9c0f1b6a831c399e269772661', '92eb5ffee6ae2fec3ad71c777531578f', '4a8a08f09d37b73795649038408b5f33',
    ])
  })

  test('the operator is told if the code that reads a picture can\'t be loaded', async ({ page, gallery }) => {
    await page.route('**/assets/legacy-*.js', route => route.abort())
    await page.goto(`${gallery.url}/?only=XImages`)
    const chooser = page.waitForEvent('filechooser')
    await page.getByRole('button', { name: '添加' }).tap()
    await (await chooser).setFiles(picture('a'))
    await expect(page.getByText('网络错误')).toBeVisible()
  })

  test('a sheet replaces, enlarges and deletes a picture', async ({ page, gallery }) => {
    await page.goto(`${gallery.url}/?only=XImages`)
    const open = page.getByRole('button', { name: '打印图片' })
    const logo = page.locator('.logo img').first()
    await open.tap()
    await page.getByRole('button', { name: '拍照' }).tap()
    await expect(page.getByText('此设备不能拍照，请从相册选择')).toBeVisible()
    await open.tap()
    const chooser = page.waitForEvent('filechooser')
    await page.getByRole('button', { name: '相册' }).tap()
    await (await chooser).setFiles(picture('a'))
    await expect(logo).toHaveAttribute('src', /^blob:/)
    await open.tap()
    await page.getByRole('button', { name: '查看大图' }).tap()
    await page.getByRole('button', { name: '关闭' }).tap()
    await expect(open).toContainText('false')
    // The refusal comes first, while there is still a picture to keep; the second round deletes
    // it.
    for (const [answer, left] of [['取消', /^blob:/], ['确定', '']] as const) {
      await open.tap()
      await page.getByRole('button', { name: '删除' }).tap()
      await page.getByRole('dialog', { name: '确定删除' }).getByRole('button', { name: answer }).tap()
      await expect(logo).toHaveAttribute('src', left)
    }
  })
})
