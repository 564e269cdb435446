/*
 * Drives the shop's settings page against a fake service and checks what it sends and what it
 * shows. `opened` stores the settings to be answered, loads a page and waits until the answer has
 * arrived. `answers` and `calls` are set up anew before each test, and `sent` picks the data of
 * the calls with one name.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { config } from '@/core/config'
import { feedback } from '@/platform/feedback'
import { ApiResult } from '@/services/ApiResult'
import { type Call, fakeService, settled } from '@/services/fakeService'
import { Request } from '@/services/request'
import { ShopSet } from './shopset'

/**
 * The fake service keeps reading this object, so a test can change an answer after the page has
 * loaded.
 */
let answers: Record<string, unknown>
let calls: Call[]
const sent = (name: string) => calls.filter(call => call.name === name).map(({ data }) => data)

beforeEach(() => {
  // The page asks for a power before it saves or moves a switch. The administrator gets past that
  // check.
  config.setCurentUser({ userinfo: { IsAdministrator: true } })
  answers = { save: { success: true }, saveconfigdatasource: {} }
  calls = fakeService(answers)
})

async function opened(settings: unknown) {
  answers.GetSettings = settings
  const page = new ShopSet()
  page.onLoad()
  await settled()
  return page
}

// In the second case "长春路" is not the end of the address, so everything counts as region and the
// part is saved empty. In the third, null is treated as an empty part.
test.each([
  ['浙江省宁波市海曙区望春路8号', '望春路8号', '浙江省宁波市海曙区', '望春路8号'],
  ['浙江省宁波市海曙区望春路8号', '长春路', '浙江省宁波市海曙区望春路8号', ''],
  ['浙江省宁波市海曙区', null, '浙江省宁波市海曙区', ''],
])('the address %s with the part %s is split for editing, and saved whole together with the service\'s other settings', async (addr, address, region, rest) => {
  const deliveryinfo = { username: '王' }
  const page = await opened({
    MallLogistics: JSON.stringify({ returninfo: { addr, address, tel: 13800138000, id: 7 }, deliveryinfo }),
    Mall2bSettings: JSON.stringify({ theme: 'red', imgs: [{ url: 'a.png', order: 1 }] }),
  })
  expect(page.values).toMatchObject({ region, address: rest })
  // The phone arrives as a number. Only as text does it have the length of 11 that `onSave` asks
  // for.
  await page.onSave()
  const { sysconfig } = sent('save')[0]!.data
  expect(JSON.parse(sysconfig.mall_logistics)).toMatchObject({ returninfo: { addr, address: rest, id: 7 }, deliveryinfo })
  // One stored picture is filled up to four places. The empty objects match whatever the last two
  // hold, but the number of places must be right.
  expect(JSON.parse(sysconfig.mall2bsettings)).toMatchObject({ theme: 'red', logo: '', imgs: [{ url: 'a.png', order: 1, ishowadd: true }, { url: '', order: 2 }, {}, {}] })
})

test('a shop without settings can be saved; settings that can\'t be read are not overwritten', async () => {
  const fresh = await opened(null)
  await fresh.onSave()
  expect(sent('save')).toHaveLength(1)
  // A lone brace is not valid JSON, so this page counts as not loaded. The count of saves stays at
  // the one from the fresh shop.
  const damaged = await opened({ Mall2bSettings: '{' })
  await damaged.onSave()
  await damaged.clickShop(true, 'shopmanage')
  expect(sent('save')).toHaveLength(1)
  expect(sent('saveconfigdatasource')).toEqual([])
})

test('a switch moves back if the service refuses the change', async () => {
  const page = await opened({ ShopManage: true, VisitorVisits: 1, VisitorOrders: false })
  const before = { shopmanage: true, visitorvisits: true, visitororders: false }
  answers.saveconfigdatasource = new ApiResult('error', '店铺已停用')
  await page.clickShop(false, 'shopmanage')
  // The request carries all three switches, with only the tapped one changed.
  expect(sent('saveconfigdatasource')).toEqual([{ _companyinfo: {}, detail: { ...before, shopmanage: false } }])
  expect(page.config).toEqual(before)
  expect(feedback.notice.text).toBe('店铺已停用')
})

test('a new picture takes the first free place, and a file that the shop shows already is not uploaded again', async () => {
  // The empty address makes the third place the only free one, at index 2.
  const page = await opened({ Mall2bSettings: JSON.stringify({ imgs: ['a', 'b', '', 'd'].map(url => ({ url })) }) })
  const upload = vi.spyOn(Request, 'uploader').mockImplementation(async files => [files].flat().map(({ tempPath }) => ({ url: `${tempPath}.png` })))
  const choose = (name: string) => page.onChooseImgs([{ tempPath: name, md5: name }])
  const shown = () => page.pictures.display.imgs.map(({ url }) => url)
  await choose('new')
  expect([shown(), page.pictures.hasRoom]).toEqual([['a', 'b', 'new.png', 'd'], false])
  // Frees index 1. The digest of "new" stays with index 2, so the same file is still recognised,
  // and "other" then takes index 1.
  page.pictures.remove(1)
  await choose('new')
  expect([upload.mock.calls.length, feedback.notice.text]).toEqual([1, '已过滤重复文件'])
  await choose('other')
  expect(shown()).toEqual(['a', 'other.png', 'new.png', 'd'])
  expect(page.pictures.display.imgs[1]).toMatchObject({ url1: 'other.png', ishowadd: true, ishowdelete: false })
})
