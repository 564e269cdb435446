/*
 * Takes three editors through the same two saves. An opening balance with a thousands separator
 * brings a notice and sends no `add`; the same page, with the text corrected, then sends it.
 */
import { expect, test, vi } from 'vitest'
import { openedPage } from '@/core/openedPage'
import { feedback } from '@/platform/feedback'
import { fakeService } from '@/services/fakeService'
import { BankAccountEditor } from './accountmanage/editaccount'
import { SupplierEditor } from './basicmanage/suppliereditor'
import { CustomerEditor } from './customermanage/customereditor'

test.each([
  ['a customer', CustomerEditor, (page: CustomerEditor, typed: string) => page.values.arini = typed, { arini: '1200.50' }],
  ['a supplier', SupplierEditor, (page: SupplierEditor, typed: string) => page.values.apini = typed, { apini: '1200.50' }],
  ['a bank account', BankAccountEditor, (page: BankAccountEditor, typed: string) => page.initotal = typed, { initotal: '1200.50' }],
])('the opening balance of %s is sent as it was typed, if it is a number', async (_, Editor, type, sent) => {
  const calls = fakeService(() => ({ code: 'K1' }))
  const page = openedPage<CustomerEditor | SupplierEditor | BankAccountEditor>(Editor)
  vi.spyOn(page, 'finish').mockReturnValue()
  Object.assign(page.values, { code: 'K1', fullname: '阿强五金', tfullname: '批发客户' })

  type(page as never, '1,200.50')
  await page.save()
  // Other requests may have been made by now, so the test looks for `add` by name.
  expect(calls.map(({ name }) => name)).not.toContain('add')
  expect(feedback.notice.text).toContain('“1,200.50”不是有效的数字')

  type(page as never, '1200.50')
  await page.save()
  // The balance is expected as the string '1200.50'. Converting it to a number on the way would
  // lose the last zero and fail here.
  expect(calls.at(-1)).toMatchObject({ name: 'add', data: { data: sent } })
})
