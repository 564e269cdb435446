/*
 * Checks what the staff editor sends, above all when a password goes along and when it stays out.
 * The helper opens the page with a record as the list would pass it, applies one edit and saves;
 * the table pairs each edit with the expected record or message. The last test covers deleting and
 * restoring, which build their request apart from saving.
 */
import { expect, test, vi } from 'vitest'
import { openedPage } from '@/core/openedPage'
import { fakeService } from '@/services/fakeService'
import { StuffEditor } from './stuffeditor'

/**
 * The empty opid makes this a member of staff without a login, since the editor tests opid > 0.
 */
const clerk = { cid: 4, code: 'Z004', fullname: '王丽', gender: '1', gendername: '女', idcard: '', username: '', roles: '2', rolename: '销售员', opid: '', flag: '0', su: 0 }
const operator = { ...clerk, username: 'wangli', opid: 4, scope_bill_creator: 1 }

/** What is sent when the editor is saved after `edit`, or the message that tells why nothing is sent. */
async function saved(data: object, edit: (page: StuffEditor) => void) {
  const calls = fakeService({ modify: {} })
  const page = openedPage(StuffEditor, { data })
  vi.spyOn(page, 'finish').mockReturnValue()
  const message = vi.spyOn(page, 'showMessage')
  edit(page)
  await page.save()
  // The first call is already the save, because the editor takes its record from the list instead
  // of loading it.
  return message.mock.lastCall?.[0] ?? calls[0]!.data.data
}

// expect.anything() matches an empty string but not undefined, so the rows that leave the password
// alone would fail if '' were sent.
test.each<[string, object, (page: StuffEditor) => void, unknown]>([
  ['saving an operator leaves the password alone', operator, () => {}, expect.not.objectContaining({ pwd: expect.anything() })],
  ['the company\'s own fields, which the form doesn\'t show, stay', { ...clerk, uf1: 'A', uf2: null }, () => {}, expect.objectContaining({ uf1: 'A', uf2: null })],
  ['a typed password is saved', operator, page => page.values.pwd = 'x1', expect.objectContaining({ username: 'wangli', pwd: 'x1', scope_bill_creator: 1 })],
  ['the password stays also where the list did not tell of the login', { ...operator, opid: '' }, () => {}, expect.not.objectContaining({ pwd: expect.anything() })],
  ['a new login needs a password', clerk, (page) => {
    // The user name is filled in too, because it is checked before the password and its message
    // would come first.
    page.toggleOperator(true)
    page.values.username = 'wangli'
  }, '请输入登录密码'],
  ['ending a login empties the user name, the password, the posts and the limit to own bills', operator, page => page.toggleOperator(false),
    expect.objectContaining({ username: '', pwd: '', roles: '', rolename: '', scope_bill_creator: 0 })],
  ['an identity number of 16 digits is refused', clerk, page => page.values.idcard = '3302031990010112', '身份证号码格式不正确，请检查！'],
  ['an identity number may end in x', clerk, page => page.values.idcard = '33020319900101123x', expect.objectContaining({ code: 'Z004', gendername: '女' })],
])('%s', async (_, data, edit, outcome) => {
  expect(await saved(data, edit)).toEqual(outcome)
})

test('deleting and restoring leave the password alone', async () => {
  const calls = fakeService({ setenable: false })
  const page = openedPage(StuffEditor, { data: operator })
  for (const flag of [1, 0] as const) {
    await page.setEnable(flag)
    const { data, isparent } = calls.at(-1)!.data
    expect(data).toMatchObject({ cid: 4, username: 'wangli', flag })
    expect(isparent).toBe(false)
    // Stricter than the checks on saving: the key itself must be absent from the recorded call.
    expect(data).not.toHaveProperty('pwd')
  }
})
