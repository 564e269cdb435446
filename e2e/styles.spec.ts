/*
 * Opens single parts of the gallery and checks what their styles must achieve: buttons within
 * reach, locked rows, and the right colours. `only` in the address picks the part, and
 * `data-state` finds an example in it. The `output` elements count taps, which shows whether a
 * click got through.
 */
import { expect, test } from './support/test'

test('a long title leaves the buttons of the title bar in reach', async ({ page, gallery }) => {
  await page.goto(`${gallery.url}/?only=XNavBar`)
  const bar = page.locator('[data-state^="long title"]')
  // A ratio of 1 asks for the whole button, not just an edge of it.
  await expect(bar.getByRole('button', { name: '筛选' })).toBeInViewport({ ratio: 1 })
  // The height comes as text: 24px or 36px would match, 48px would not.
  await expect(bar.getByRole('heading')).toHaveCSS('height', /^[23]\d/)
  await page.locator('[data-state^="title and back"]').getByRole('button', { name: '返回' }).click()
  await expect(page.locator('output').first()).toHaveText('1')
})

test('form rows: a locked one takes no taps; values are marked only where they can be changed', async ({ page, gallery }) => {
  await page.goto(`${gallery.url}/?only=styles-forms`)
  const taps = page.locator('output')
  const rows = page.locator('[data-state="editor"]')
  // `force` skips Playwright's own check that the row can take the click, which might otherwise
  // wait in vain on a locked row.
  await rows.getByText('所属仓库').click({ force: true })
  await expect(taps).toHaveText('0')
  await rows.getByText('客户分类').click()
  await expect(taps).toHaveText('1')

  const mark = (state: string) => page.locator(`[data-state="${state}"] .text--editor`).first()
  // The amount also has the colour of money, which the mark's colour overrides.
  await expect(mark('a bill\'s header')).toHaveCSS('color', 'rgb(209, 176, 107)')
  await expect(mark('value marks off an editing page')).toHaveCSS('text-decoration-line', 'none')
})

test('a bill line with a long name shows its colour and size, and nothing covers its delete button', async ({ page, gallery }) => {
  await page.setViewportSize({ width: 320, height: 844 })
  await page.goto(`${gallery.url}/?only=styles-bills`)
  await expect(page.getByText('--红色 XL').first()).toBeInViewport({ ratio: 1 })
  // A trial tap makes all the checks without tapping, so it fails if something else covers this
  // point of the button.
  await page.locator('.goods__item').last().getByRole('button', { name: '删除' }).tap({ trial: true, position: { x: 15, y: 28 } })
})
