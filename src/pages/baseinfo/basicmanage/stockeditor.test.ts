/*
 * Drives the store editor through loading, saving and deleting against a fake service. The tests
 * look at which calls were sent and with what data, since the harm would be a stored record
 * overwritten with a partial one or a request sent twice. `openedStore` starts with a stored
 * record, `opened` with empty parameters starts a new one.
 */
import { expect, test, vi } from 'vitest'
import { openedPage } from '@/core/openedPage'
import { ApiResult } from '@/services/ApiResult'
import { fakeService, settled } from '@/services/fakeService'
import { StockEditor } from './stockeditor'

const stored = { sid: 3, code: '003', fullname: '北仑分仓', dutyofficer: '', tel: '', address: '', flag: 0, tnode: '00003' }

/**
 * Names count as unused unless `answers` says otherwise, so `save` doesn't stop to ask. `sent`
 * gives the data of each call to one service method, in order.
 */
function opened(params: object, answers: object = {}) {
  const calls = fakeService({ checknamerepeat: { isrepeat: false }, ...answers })
  const page = openedPage(StockEditor, params)
  const finish = vi.spyOn(page, 'finish').mockReturnValue()
  return { page, finish, calls, sent: (method: string) => calls.filter(({ name }) => name === method).map(({ data }) => data) }
}

async function openedStore(answers: object) {
  const editor = opened({ data: { sid: 3 } }, { getone: { detail: stored }, ...answers })
  await settled()
  return editor
}

test('a refused delete changes nothing on the page, and the next save sends the whole record', async () => {
  const { page, finish, sent } = await openedStore({ setenable: new ApiResult('error', '还有库存', undefined, '', true), modify: stored })
  expect(sent('getone')).toEqual([{ bastype: 'store', data: { sid: 3 }, nofilter: true }])
  page.values.tel = '13800001006'

  await page.setEnable(1)
  expect(page.isShowDel).toBe(true)
  expect(finish).not.toHaveBeenCalled()
  await page.save()
  expect(sent('modify')).toEqual([{ bastype: 'store', data: { ...stored, tel: '13800001006' }, isparent: false, nofilter: true }])
})

test('a store that the service no longer has is neither shown nor saved', async () => {
  const { page, sent } = await openedStore({ getone: { detail: null } })
  expect(page.loadFailure).toBe('获取详情失败，请检查网络重新打开')
  expect(page.isShowDel).toBe(false)
  // With a name typed, the check for an empty name can't be what stops the save. No call to
  // `checknamerepeat` shows that it ended earlier, at `isReady`.
  page.values.fullname = '新仓'
  await page.save()
  expect(sent('checknamerepeat')).toEqual([])
})

test('while a store is being deleted, neither another delete nor a save starts', async () => {
  const { page, finish, sent } = await openedStore({ setenable: { success: true } })
  // None of the three is awaited, so the second delete and the save start while the first delete
  // is still running.
  void page.setEnable(1)
  void page.setEnable(1)
  void page.save()
  await vi.waitFor(() => expect(finish).toHaveBeenCalledExactlyOnceWith({ success: true }))
  expect(sent('setenable')).toHaveLength(1)
  expect(sent('checknamerepeat')).toEqual([])
})

test('saving waits for the proposed code, which replaces nothing that was typed meanwhile', async () => {
  const { page, calls, sent } = opened({}, { add: {} })
  page.values.fullname = '新仓'
  const saved = page.save()
  // Call 0 asks for the blank record and is answered only after `save` has begun. Its empty
  // `fullname` must not replace 新仓, while `code` was untouched and becomes 007.
  await calls[0]!.answer({ sid: 0, code: '007', fullname: '', easycode: '' })
  await saved
  expect(sent('add')).toMatchObject([{ data: { code: '007', fullname: '新仓', easycode: '' } }])
})
