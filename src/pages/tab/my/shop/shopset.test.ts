import { beforeEach, expect, test, vi } from 'vitest'
import type { Row } from '@/base/BasePage'
import { config } from '@/core/config'
import { feedback } from '@/platform/feedback'
import { ApiResult } from '@/services/ApiResult'
import request from '@/services/request'
import { ShopSet } from './shopset'

const reply = (data: unknown) => ({ type: 'normal' as const, reqid: '', msg: '', data: data as never })
const sent = (verb: string) => vi.mocked(request.post).mock.calls.filter(([method]) => method.endsWith(verb)).map(call => call[1] as Row)

beforeEach(() => {
  config.setCurentUser({ userinfo: { IsAdministrator: true } })
  vi.spyOn(request, 'post').mockReset()
})

async function opened(settings: unknown) {
  vi.mocked(request.post).mockResolvedValueOnce(reply(settings)).mockResolvedValue(reply({ success: true }))
  const page = new ShopSet()
  page.onLoad()
  await vi.waitFor(() => expect(page.record).not.toBe('loading'))
  return page
}

test.each([
  ['浙江省宁波市海曙区望春路8号', '望春路8号', '浙江省宁波市海曙区', '望春路8号'],
  ['浙江省宁波市海曙区望春路8号', '长春路', '浙江省宁波市海曙区望春路8号', ''],
  ['浙江省宁波市海曙区', null, '浙江省宁波市海曙区', ''],
])('the address %s (%s) is taken apart and goes back whole, with what the service keeps besides', async (addr, address, region, rest) => {
  const deliveryinfo = { username: '王' }
  const page = await opened({
    MallLogistics: JSON.stringify({ returninfo: { addr, address, tel: 13800138000, id: 7 }, deliveryinfo }),
    Mall2bSettings: JSON.stringify({ theme: 'red', imgs: [{ url: 'a.png', order: 1 }] }),
  })
  expect(page.values).toMatchObject({ region, address: rest })
  await page.onSave()
  const { sysconfig } = sent('save')[0]!.data
  expect(JSON.parse(sysconfig.mall_logistics)).toMatchObject({ returninfo: { addr, address: rest, id: 7 }, deliveryinfo })
  expect(JSON.parse(sysconfig.mall2bsettings)).toMatchObject({ theme: 'red', logo: '', imgs: [{ url: 'a.png', order: 1, ishowadd: true }, { url: '', order: 2 }, {}, {}] })
})

test('a new shop can be set up; settings that failed to load, or that can\'t be read, are not saved over', async () => {
  const fresh = await opened(undefined)
  await fresh.onSave()
  expect(sent('save')).toHaveLength(1)
  const damaged = await opened({ Mall2bSettings: '{' })
  await damaged.onSave()
  await damaged.clickShop(true, 'shopmanage')
  expect(sent('save')).toHaveLength(1)
  expect(sent('saveconfigdatasource')).toEqual([])
})

test('switches start as the shop has them; a refused one goes back', async () => {
  const page = await opened({ ShopManage: true, VisitorVisits: 1, VisitorOrders: false })
  const before = { shopmanage: true, visitorvisits: true, visitororders: false }
  vi.mocked(request.post).mockRejectedValueOnce(new ApiResult('error', '店铺已停用'))
  await page.clickShop(false, 'shopmanage')
  expect(sent('saveconfigdatasource')).toEqual([{ _companyinfo: {}, detail: { ...before, shopmanage: false } }])
  expect(page.config).toEqual(before)
  expect(feedback.notice.text).toBe('店铺已停用')
})

test('pictures fill the first free place, and no file comes twice', async () => {
  const page = await opened({ Mall2bSettings: JSON.stringify({ imgs: ['a', 'b', '', 'd'].map(url => ({ url })) }) })
  const upload = vi.spyOn(request, 'uploader').mockImplementation(async files => [files].flat().map(({ tempPath }) => ({ url: `${tempPath}.png` })))
  const choose = (name: string) => page.onChooseImgs([{ tempPath: name, md5: name }])
  const shown = () => page.pictures.display.imgs.map(({ url }) => url)
  await choose('new')
  expect([shown(), page.pictures.hasRoom]).toEqual([['a', 'b', 'new.png', 'd'], false])
  page.pictures.remove(1)
  await choose('new')
  expect([upload.mock.calls.length, feedback.notice.text]).toEqual([1, '已过滤重复文件'])
  await choose('other')
  expect(shown()).toEqual(['a', 'other.png', 'new.png', 'd'])
  expect(page.pictures.display.imgs[1]).toMatchObject({ url1: 'other.png', ishowadd: true, ishowdelete: false })
})
