import { beforeEach, expect, test, vi } from 'vitest'
import { PageParamStore } from '@/core/PageParamStore'
import { feedback } from '@/platform/feedback'
import { ApiResult } from '@/services/ApiResult'
import { baseinfoService } from '@/services/baseinfoService'
import { goodsService } from '@/services/goodsService'
import request from '@/services/request'
import { skusOf } from './editor/GoodsVariants'
import { GoodsEditor } from './goodseditor'

const reply = <T>(data: T) => ({ type: 'normal' as const, reqid: '', msg: '', data })

const stored = {
  goodsinfo: { gid: 7, code: '0107', fullname: '羊角锤', flag: 0, tag: 13, barcode: '69', uf6: '甲', stage: null },
  goodsunit: [
    { uid: 1, ufullname: '把', unittype: 1, usetype: 1, unitrate: 1, retailprice: 28, lowestprice: 20, ufixedname: '基本单位' },
    { uid: 2, ufullname: '盒', unittype: 0, usetype: 0, unitrate: 6, retailprice: 168, shelf: 'B3', ufixedname: '辅助单位1' },
  ],
  imgs: { datasource: [{ url: 'a.png', ismainpic: 1, imgid: 4 }] },
  deal1s: [{ dealid: 3, fullname: '红', sortno: 2 }],
  initstock: [{ sid: 1, sfullname: '总仓', initqty: 3, qty: 3, deal1name: '红', deal2name: '', unionkey: 'x', initmoney: 9 }],
}
const tags = [{ fvalue: 1, fullname: '新品' }, { fvalue: 2, fullname: '热销' }, { fvalue: 4, fullname: '推荐' }]

beforeEach(() => {
  vi.spyOn(baseinfoService, 'getInfoDetails').mockResolvedValue(reply(structuredClone(stored)))
  vi.spyOn(baseinfoService, 'getNewCode').mockResolvedValue(reply({ code: '0108' }))
  vi.spyOn(goodsService, 'getCanuseDataList').mockResolvedValue(reply({ datasource: tags }))
  vi.spyOn(goodsService, 'getBaseUnit').mockResolvedValue(reply([{ uid: 1, unitname: '个', unitrate: 1, usetype: 1 }]))
  vi.spyOn(goodsService, 'getAllUnitList').mockResolvedValue(reply({}))
  vi.spyOn(goodsService, 'getOneByBarcode').mockResolvedValue(reply({ success: false }))
})

/** Open once all that it asks for has come. */
async function opened(params: object) {
  const page = new GoodsEditor()
  const finish = vi.spyOn(page, 'finish').mockReturnValue()
  page.onLoad({ __param_id__: String(PageParamStore.setPageParam(params)) })
  await new Promise(done => setTimeout(done))
  return { page, finish }
}

async function answer(choice: 'confirm' | 'cancel') {
  await vi.waitFor(() => expect(feedback.dialogs).toHaveLength(1))
  const { title, content } = feedback.dialogs[0]!
  feedback.dialogs[0]!.answer(choice)
  return title + content
}

test('the whole record travels back, changed only where the operator changed it', async () => {
  const modify = vi.spyOn(baseinfoService, 'modify').mockResolvedValue(reply({ gid: 7 }))
  const { page, finish } = await opened({ gid: 7 })
  page.units.goodsunit[1]!.retailprice = '-170'
  await page.save()
  expect(feedback.notice.text).toBe('价格不能小于0')
  expect(modify).not.toHaveBeenCalled()
  page.units.goodsunit[1]!.retailprice = '170'
  await page.save()
  const { imgs, goodsunit: [piece, box], ...rest } = stored
  expect(modify.mock.lastCall![0]).toEqual({
    bastype: 'goods',
    data: { ...rest, imgs: imgs.datasource, goodsunit: [piece, { ...box, retailprice: '170' }], deal2s: [] },
  })
  expect(finish).toHaveBeenCalledWith({ ...reply({ gid: 7 }), code: '0107' })
})

test.each([
  ['toggled', () => Promise.resolve(reply({ datasource: tags })), 14],
  ['that never came', () => Promise.reject(new ApiResult('error')), 13],
])('tags %s leave the bits as they should be', async (_, load, bits) => {
  vi.spyOn(goodsService, 'getCanuseDataList').mockImplementation(load as never)
  const modify = vi.spyOn(baseinfoService, 'modify').mockResolvedValue(reply({}))
  const { page } = await opened({ gid: 7 })
  page.goodstags.slice(0, 2).forEach(tag => page.toggleTag(tag))
  const saved = page.save()
  if (page.dataChanged) expect(await answer('confirm')).toBe('是否保存已编辑的商品?')
  await saved
  expect(modify.mock.lastCall![0].data).toMatchObject({ goodsinfo: { tag: bits } })
})

test('a taken code is answered by three proposals, then by the operator', async () => {
  const add = vi.spyOn(baseinfoService, 'baseinfoAdd').mockRejectedValue(new ApiResult('error', '编号已存在', undefined, '', true))
  const propose = vi.spyOn(baseinfoService, 'autoCodeNum').mockImplementation(code => Promise.resolve(reply({ ret: `${code}+` })) as never)
  const { page } = await opened({})
  page.values.fullname = '新锤'
  for (let refusal = 0; refusal < 3; refusal++) {
    const saved = page.save()
    expect(await answer('confirm')).toBe('确认信息编号已存在，是否根据系统商品最大编号自动加1更新编号')
    await saved
  }
  await page.save()
  expect(feedback.notice.text).toBe('编号已存在,手动输入!')
  expect(propose.mock.calls).toEqual([['0108', 0], ['0108+', 1], ['0108++', 2]])
  expect(add).toHaveBeenCalledTimes(4)

  const saved = page.save()
  await answer('cancel')
  await saved
  expect(page.values.code).toBe('0108+++')
})

test('a barcode that another goods has is sent again once the operator wants it', async () => {
  const sent: unknown[] = []
  vi.spyOn(baseinfoService, 'baseinfoAdd').mockImplementation((request) => {
    sent.push(structuredClone(JSON.parse(JSON.stringify(request))))
    return sent.length > 1 ? Promise.resolve(reply({ gid: 8 })) as never : Promise.reject(new ApiResult('error', 'coderepeat'))
  })
  const { page, finish } = await opened({})
  page.values.fullname = '新锤'
  const saved = page.save()
  expect(await answer('confirm')).toBe('确认信息条码重复，是否继续')
  await saved
  const [refused, repeated] = sent as { data: { goodsinfo: object } }[]
  expect(repeated).toEqual({ ...refused, data: { ...refused!.data, goodsinfo: { ...refused!.data.goodsinfo, disablebarcoderepet: true } } })
  expect(finish).toHaveBeenCalledOnce()
})

test('units: the first one is the base, and one of them is the usual one', async () => {
  const { page: { units } } = await opened({ barcode: '69' })
  const box = { uid: 2, fullname: '盒', remark: '纸' }
  expect(units.goodsunit).toMatchObject([{ ufullname: '个', unittype: 1, usetype: 1, barcode: '69' }])
  units.addClick()
  units.unitListAll = [{ uid: 1, fullname: '个' }, box]
  expect(units.unitIndex).toBe(1)
  units.onUnitChosen(box)
  units.onUnitChosen({ uid: '1', fullname: '个' })
  expect(feedback.notice.text).toBe('已经添加了相同单位!')
  expect(units.goodsunit[1]).toMatchObject({ ufullname: '盒', remark: '纸', unittype: 0, usetype: 0, unitrate: 1 })

  units.setUsual(units.goodsunit[1]!)
  units.remove(units.goodsunit[1]!)
  expect(units.goodsunit).toMatchObject([{ ufullname: '个', usetype: 1 }])

  // Whatever a unit usually holds, the base unit is one of itself.
  units.changeClick(units.goodsunit[0]!)
  const carton = { uid: 3, fullname: '箱', unitrate: 20 }
  units.onUnitChosen(carton)
  expect(units.goodsunit).toMatchObject([{ ufullname: '箱', unittype: 1, unitrate: 1 }])

  // A unit that was to be changed and then was not.
  units.changeClick(units.goodsunit[0]!)
  units.addClick()
  units.onUnitChosen(box)
  expect(units.goodsunit.map(({ ufullname }) => ufullname)).toEqual(['箱', '盒'])
})

test.each([
  [[], [], [['', '']]],
  [['红', '蓝'], [], [['红', ''], ['蓝', '']]],
  [['红', '蓝'], ['M', 'L'], [['红', 'M'], ['红', 'L'], ['蓝', 'M'], ['蓝', 'L']]],
])('%j and %j come as %j', (deal1names, deal2names, skus) => {
  expect(skusOf(deal1names, deal2names).map(({ deal1name, deal2name }) => [deal1name, deal2name])).toEqual(skus)
})

test('values and opening stock come back from their pages', async () => {
  const { page } = await opened({ gid: 7 })
  page.onPageResult({ dealList: [], dealGroupList: [{ details: [{ fullname: '蓝' }, { fullname: '红' }] }] }, 'goodsnewattr')
  expect(page.variants.attr1datas.map(({ fullname }) => fullname)).toEqual(['红', '蓝'])
  const row = { sid: 1, sfullname: '总仓', deal1name: '红', deal2name: '', unionkey: 'k' }
  page.onPageResult({ data: [{ ...row, initqty: 0 }, { ...row, initqty: '5' }, { ...row, initqty: '5' }] }, 'qtybeginperiod')
  expect(page.variants.initstock).toEqual(Array(2).fill({ ...row, initqty: 5, qty: 5, initmoney: null }))
  expect(page.values.initqty).toBe(10)
})

test('opening stock from before the first colour can still be seen and changed', async () => {
  const { page } = await opened({ gid: 7 })
  const openView = vi.spyOn(page, 'openView').mockReturnValue()
  const skus = () => {
    page.variants.openOpeningStock('件')
    return (openView.mock.lastCall![1] as { skus: { deal1name: string }[] }).skus.map(({ deal1name }) => deal1name)
  }
  const entry = { sid: 1, sfullname: '总仓', deal2name: '', unionkey: '', initqty: 4, qty: 4, initmoney: null }
  Object.assign(page.variants, { attr1datas: [{ fullname: '红' }], attr2datas: [], initstock: [{ ...entry, deal1name: '红' }] })
  expect(skus()).toEqual(['红'])
  page.variants.initstock.push({ ...entry, deal1name: '' })
  expect(skus()).toEqual(['红', ''])
})

test('a value renamed in the chooser goes by its new name, with its opening stock', async () => {
  const modify = vi.spyOn(baseinfoService, 'modify').mockResolvedValue(reply({}))
  const { page } = await opened({ gid: 7 })
  const openView = vi.spyOn(page, 'openView').mockReturnValue()
  page.variants.openChooser()
  const { onRenamed } = openView.mock.lastCall![1] as { onRenamed(before: object, now: object): void }
  onRenamed({ dealid: 3, fullname: '红' }, { dealid: 3, fullname: '酒红' })
  expect(page.dataChanged).toBe(false)
  // Meanwhile somebody else has renamed it too.
  page.onPageResult({ dealList: [{ dealid: 3, fullname: '深红' }] }, 'goodsnewattr')
  page.dataChanged = false
  await page.save()
  expect(modify.mock.lastCall![0].data).toMatchObject({
    deal1s: [{ dealid: 3, fullname: '深红', sortno: 2 }],
    initstock: [{ deal1name: '深红', unionkey: '1\u0001深红\u0001' }],
  })
})

test('only another class brings another code', async () => {
  const { page } = await opened({ gid: 7 })
  page.values.parentid = 2
  const confirm = (parentid: number | string) => {
    page.chooseClass()
    page.onPageResult({ parentid, parentfullname: '手动工具' }, 'dealerclassfiyselector')
  }
  confirm('2')
  expect(baseinfoService.getNewCode).not.toHaveBeenCalled()
  confirm(5)
  await vi.waitFor(() => expect(page.values).toMatchObject({ parentid: 5, parentfullname: '手动工具', code: '0108' }))
})

test('five pictures at most, each once, those on their way included', async () => {
  let arrive = () => {}
  const slowly = new Promise<void>(done => arrive = done)
  vi.spyOn(request, 'uploader').mockImplementation(files => slowly.then(() => [files].flat().map(({ tempPath = '' }) => ({ url: tempPath }))))
  const { page } = await opened({ gid: 7 })
  const choose = (name: string) => page.pictures.onChosen([{ tempPath: name, md5: name }])
  for (const name of ['b', 'b']) choose(name)
  expect(feedback.notice.text).toBe('已过滤重复文件')
  for (const name of ['c', 'd', 'e', 'f']) choose(name)
  expect([page.uploads.length, page.pictures.hasRoom]).toEqual([4, false])
  arrive()
  await vi.waitFor(() => expect(page.uploads).toEqual([]))
  expect(page.pictures.imglist.map(({ url }) => url)).toEqual(['a.png', 'b', 'c', 'd', 'e'])
})
