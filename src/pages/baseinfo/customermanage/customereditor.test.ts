import { expect, test, vi } from 'vitest'
import type { BasePage } from '@/base/BasePage'
import { PageParamStore } from '@/core/PageParamStore'
import { ApiResult } from '@/services/ApiResult'
import { baseinfoService } from '@/services/baseinfoService'
import request from '@/services/request'
import { type Contact, ContactorEditor } from './contactoreditor'
import { CustomerEditor } from './customereditor'

const reply = <T>(data: T) => ({ type: 'normal' as const, reqid: '', msg: '', data })
const refusal = new ApiResult('error', '编号已存在', undefined, '', true)

function open<T extends BasePage>(Page: new () => T, params: object) {
  const page = new Page()
  const finish = vi.spyOn(page as BasePage, 'finish').mockReturnValue()
  page.onLoad({ __param_id__: String(PageParamStore.setPageParam(params)) })
  return { page, finish }
}

/** The road of a contact through its editor and back to the customer. */
function editContact(customer: CustomerEditor, params: object, act: (page: ContactorEditor) => void) {
  const { page, finish } = open(ContactorEditor, params)
  act(page)
  customer.onPageResult(finish.mock.lastCall![0] as object, 'contactoreditor')
}

test('a refused customer keeps contacts that can be told apart, and a photo that is uploaded once', async () => {
  vi.spyOn(baseinfoService, 'getNewCode').mockResolvedValue(reply({ code: 'K1' }))
  const upload = vi.spyOn(request, 'uploader').mockResolvedValue([{ url: '/files/1' }])
  const add = vi.spyOn(baseinfoService, 'baseinfoAdd').mockRejectedValueOnce(refusal).mockResolvedValue(reply({}))
  const { page, finish } = open(CustomerEditor, { type: 'add' })
  await vi.waitFor(() => expect(page.values.code).toBe('K1'))

  const addContact = (name: string) => editContact(page, { type: 'add', data: page.contactorlist }, (editor) => {
    editor.values.name = name
    editor.save()
  })
  const remove = (at: number) => editContact(page, { type: 'modify', data: page.contactorlist[at] }, editor => editor.setEnable())
  const names = () => page.contactorlist.map(({ name }: Contact) => name)
  for (const name of ['甲', '乙', '丙']) addContact(name)
  remove(0)
  addContact('丁')

  page.onLevelChosen({ dealertypeid: 2, fullname: '批发客户' })
  page.onChooseImg([{ url: 'blob:1', filename: '门头.jpg' }])
  page.values.fullname = '阿强五金'
  await page.save()
  expect(finish).not.toHaveBeenCalled()
  remove(2)
  expect(names()).toEqual(['乙', '丙'])

  await page.save()
  expect(upload).toHaveBeenCalledExactlyOnceWith([{ tempPath: 'blob:1' }], { name: '门头.jpg' })
  expect(add.mock.lastCall![0]).toMatchObject({
    bastype: 'customer',
    data: { code: 'K1', dealertypeid: 2, imgInfo: { url: '/files/1', filename: '门头.jpg' }, contactorlist: [{ id: 0, name: '乙' }, { id: 0, name: '丙' }] },
  })
  expect(finish).toHaveBeenCalledOnce()
})
