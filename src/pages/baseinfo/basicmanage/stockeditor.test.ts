import { expect, test, vi } from 'vitest'
import { PageParamStore } from '@/core/PageParamStore'
import { ApiResult } from '@/services/ApiResult'
import { baseinfoService } from '@/services/baseinfoService'
import { StockEditor } from './stockeditor'

const reply = <T>(data: T) => ({ type: 'normal' as const, reqid: '', msg: '', data })
const stored = { sid: 3, code: '003', fullname: '北仑分仓', dutyofficer: '', tel: '', address: '', flag: 0, tnode: '00003' }

function opened(params: object) {
  const page = new StockEditor()
  const finish = vi.spyOn(page, 'finish').mockReturnValue()
  page.onLoad({ __param_id__: String(PageParamStore.setPageParam(params)) })
  return { page, finish }
}

async function openedStore() {
  vi.spyOn(baseinfoService, 'getInfoDetails').mockResolvedValue(reply({ detail: stored }))
  const editor = opened({ bastype: 'store', data: { sid: 3 }, nofilter: true })
  await vi.waitFor(() => expect(editor.page.isShowDel).toBe(true))
  return editor
}

test('a refused delete changes nothing on the page, and the next save sends the whole record', async () => {
  const { page, finish } = await openedStore()
  vi.spyOn(baseinfoService, 'setenable').mockRejectedValue(new ApiResult('error', '还有库存', undefined, '', true))
  vi.spyOn(baseinfoService, 'checknamerepeat').mockResolvedValue(reply({ isrepeat: false }))
  const modify = vi.spyOn(baseinfoService, 'modify').mockResolvedValue(reply(stored))
  page.values.tel = '13800001006'

  await page.setEnable(1)
  expect(page.isShowDel).toBe(true)
  expect(finish).not.toHaveBeenCalled()
  await page.save()
  expect(modify.mock.lastCall![0].data).toEqual({ ...stored, tel: '13800001006' })
})

test('a store that the server no longer has is neither shown nor saved', async () => {
  vi.spyOn(baseinfoService, 'getInfoDetails').mockResolvedValue(reply({ detail: null }))
  const check = vi.spyOn(baseinfoService, 'checknamerepeat')
  const { page } = opened({ bastype: 'store', data: { sid: 3 }, nofilter: true })
  await vi.waitFor(() => expect(page.loadFailure).toBe('获取详情失败，请检查网络重新打开'))
  expect(page.isShowDel).toBe(false)
  page.values.fullname = '新仓'
  await page.save()
  expect(check).not.toHaveBeenCalled()
})

test('one action at a time', async () => {
  const { page, finish } = await openedStore()
  const setenable = vi.spyOn(baseinfoService, 'setenable').mockResolvedValue(reply({ success: true }))
  const check = vi.spyOn(baseinfoService, 'checknamerepeat')
  void page.setEnable(1)
  void page.setEnable(1)
  void page.save()
  await vi.waitFor(() => expect(finish).toHaveBeenCalledExactlyOnceWith({ success: true }))
  expect(setenable).toHaveBeenCalledOnce()
  expect(check).not.toHaveBeenCalled()
})

test('a proposed code comes late: what was typed meanwhile stays, and saving waits for it', async () => {
  let answer!: (data: object) => void
  vi.spyOn(baseinfoService, 'getNewCode').mockReturnValue(new Promise(resolve => answer = data => resolve(reply(data))))
  vi.spyOn(baseinfoService, 'checknamerepeat').mockResolvedValue(reply({ isrepeat: false }))
  const add = vi.spyOn(baseinfoService, 'baseinfoAdd').mockResolvedValue(reply({}))
  const { page } = opened({})
  page.values.fullname = '新仓'
  const saved = page.save()
  answer({ sid: 0, code: '007', fullname: '', easycode: '' })
  await saved
  expect(add.mock.lastCall![0]).toMatchObject({ data: { code: '007', fullname: '新仓', easycode: '' } })
})
