/*
 * Loads a supplier with one contact, types over some values, saves, and compares the contact in
 * the request with the loaded one. This covers the fields that the form doesn't show and the way
 * the telephone number follows the mobile number.
 */
import { expect, test, vi } from 'vitest'
import { openedPage } from '@/core/openedPage'
import { fakeService, settled } from '@/services/fakeService'
import { SupplierEditor } from './suppliereditor'

const contact = { name: '应建军', mobile: '13600006439', tel: '0579-8700001', address: '永康', qq: '10001', weixin: 'yjj', private_email: 'a@b.cn', birthday: '1980-01-02', zipcode: '321300' }

test.each([
  ['untouched, the contact of a supplier is stored as it was', {}, contact],
  ['a new mobile number replaces both numbers of the contact', { c_mobile: '138' }, { ...contact, mobile: '138', tel: '138' }],
])('%s', async (_, typed, stored) => {
  const calls = fakeService({ getone: { detail: { did: 47, code: 'G1', fullname: '力耐德', apini: '' }, contactorlist: { datasource: [contact] } }, modify: {} })
  const page = openedPage(SupplierEditor, { data: { did: 47 } })
  vi.spyOn(page, 'finish').mockReturnValue()
  // The contact has to be loaded before anything is typed, because loading sets c_mobile and would
  // overwrite the typed number.
  await settled()
  Object.assign(page.values, typed)
  await page.save()
  expect(calls.at(-1)).toMatchObject({ name: 'modify', data: { data: { contactorlist: [stored] } } })
})
