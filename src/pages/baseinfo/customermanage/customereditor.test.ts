/*
 * Plays one long session in the customer editor: contacts are added and removed, a level and a
 * photo are chosen, a first save is refused and a second one succeeds. Contacts go through the
 * real contact editor, whose result is handed back by hand, so both pages work on the same
 * records. The state left by the refused save is what the later steps depend on.
 */
import { expect, test, vi } from 'vitest'
import { openedPage } from '@/core/openedPage'
import { ApiResult } from '@/services/ApiResult'
import { fakeService, settled } from '@/services/fakeService'
import { Request } from '@/services/request'
import { type Contact, ContactorEditor } from './contactoreditor'
import { CustomerEditor } from './customereditor'

/** Edits a contact, and hands the contact editor's result to the customer editor. */
function editContact(customer: CustomerEditor, params: object, act: (page: ContactorEditor) => void) {
  const page = openedPage(ContactorEditor, params)
  const finish = vi.spyOn(page, 'finish').mockReturnValue()
  act(page)
  customer.onPageResult(finish.mock.lastCall![0] as object, 'contactoreditor')
}

test('after a refused save, contacts can still be told apart and the photo is not uploaded again', async () => {
  const upload = vi.spyOn(Request, 'uploader').mockResolvedValue([{ url: '/files/1' }])
  const answers: Record<string, unknown> = { getnewcode: { code: 'K1' }, add: new ApiResult('error', '编号已存在', undefined, '', true) }
  // The answer is looked up at the time of each call, so replacing answers.add later lets the
  // second save succeed.
  const calls = fakeService(({ name }) => answers[name])
  const page = openedPage(CustomerEditor)
  const finish = vi.spyOn(page, 'finish').mockReturnValue()
  await settled()

  // The list is read from the page on each call, because removing a contact puts a new array in
  // its place and the contact editor pushes into the array it is given.
  const addContact = (name: string) => editContact(page, { type: 'add', data: page.contactorlist }, (editor) => {
    editor.values.name = name
    editor.save()
  })
  const remove = (at: number) => editContact(page, { type: 'modify', data: page.contactorlist[at] }, editor => editor.setEnable())
  const names = () => page.contactorlist.map(({ name }: Contact) => name)
  for (const name of ['甲', '乙', '丙']) addContact(name)
  remove(0)
  // The three contacts got the ids 0, 1 and 2. With the first one gone the length is 2, which is
  // taken, so this one gets 3.
  addContact('丁')

  page.onLevelChosen({ dealertypeid: 2, fullname: '批发客户' })
  page.onChooseImg([{ url: 'blob:1', filename: '门头.jpg' }])
  page.values.fullname = '阿强五金'
  await page.save()
  expect(finish).not.toHaveBeenCalled()
  // Saving sends every id as 0. Had it changed the page's own contacts too, removing one by its id
  // would now remove all three.
  remove(2)
  expect(names()).toEqual(['乙', '丙'])

  answers.add = {}
  await page.save()
  expect(upload).toHaveBeenCalledExactlyOnceWith([{ tempPath: 'blob:1' }], { name: '门头.jpg' })
  expect(calls.at(-1)).toMatchObject({ name: 'add', data: {
    bastype: 'customer',
    data: { code: 'K1', dealertypeid: 2, imgInfo: { url: '/files/1', filename: '门头.jpg' }, contactorlist: [{ id: 0, name: '乙' }, { id: 0, name: '丙' }] },
  } })
  expect(finish).toHaveBeenCalledOnce()
})
