/*
 * Runs the product editor against a fake service and checks what it sends, shows and hands back. A
 * test sets replies by method name in `answers`, opens the page, edits its fields as the operator
 * would, saves, and reads the recorded requests back through `sent`. Both `answers` and `calls`
 * are made anew before each test. A save that raises a question stays pending until its dialog is
 * answered, so such a test starts the save, answers, and only then awaits it.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { openedPage } from '@/core/openedPage'
import { feedback } from '@/platform/feedback'
import { ApiResult } from '@/services/ApiResult'
import { type Call, fakeService, reply, settled } from '@/services/fakeService'
import { Request } from '@/services/request'
import { skusOf } from './editor/GoodsVariants'
import { GoodsEditor } from './goodseditor'

/**
 * The tag 13 is 8 + 4 + 1, and no entry of `tags` has the value 8, so the record holds a tag that
 * the editor cannot show but has to keep. `deal2s` is left out on purpose of the checks below: the
 * editor has to fill in an empty list.
 */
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

/** What the service answers to each method. A function gets what was sent. */
let answers: Record<string, unknown>
let calls: Call[]
const sent = (method: string) => calls.filter(({ name }) => name === method).map(({ data }) => data)

beforeEach(() => {
  // The editor keeps the loaded lists and changes their rows in place, so each test gets a copy.
  // Otherwise an edited price could reach the next test and the expected values taken from
  // `stored`.
  answers = {
    getone: structuredClone(stored),
    getnewcode: { code: '0108' },
    getcanusedatalist: { datasource: tags },
    getbasunit: [{ uid: 1, unitname: '个', unitrate: 1, usetype: 1 }],
    GetOneByBarCode: { success: false },
  }
  // The reply is looked up at the moment of the call, so an entry of `answers` that is set later
  // still counts.
  calls = fakeService(({ name, data }) => {
    const answer = answers[name]
    return typeof answer === 'function' ? answer(data) : answer
  })
})

/** The editor once everything that it asks for has come. */
async function opened(params: object) {
  const page = openedPage(GoodsEditor, params)
  // With `finish` replaced the page does not close, and the test can see what would go to the
  // opener.
  const finish = vi.spyOn(page, 'finish').mockReturnValue()
  page.onReady()
  // The page starts several of its requests without handing out their promises, so there is
  // nothing more precise to await.
  await settled()
  return { page, finish }
}

/** Answers the open question, and gives its text. */
async function answer(choice: 'confirm' | 'cancel') {
  // `save` awaits other things before it asks, so the dialog is not there yet when this is called.
  await vi.waitFor(() => expect(feedback.dialogs).toHaveLength(1))
  const { title, content } = feedback.dialogs[0]!
  feedback.dialogs[0]!.answer(choice)
  // The question before saving has an empty title, so its text is the content alone; the questions
  // after a refusal begin with 确认信息.
  return title + content
}

async function saveChanged(page: GoodsEditor) {
  // Awaiting the save here would never end, as it waits for the answer that the next line gives.
  const saved = page.save()
  expect(await answer('confirm')).toBe('是否保存已编辑的商品?')
  await saved
}

test('the whole record goes back to the service, changed only where the operator changed it', async () => {
  answers.modify = { gid: 7 }
  const { page, finish } = await opened({ gid: 7 })
  page.units.goodsunit[1]!.retailprice = '-170'
  await saveChanged(page)
  // The price is checked after the question about saving, so the operator confirms first and then
  // gets this notice.
  expect(feedback.notice.text).toBe('价格不能小于0')
  expect(sent('modify')).toEqual([])
  page.units.goodsunit[1]!.retailprice = '170'
  await saveChanged(page)
  // Pictures arrive wrapped in `datasource` but go back as a plain list. Fields that the editor
  // got with a unit, such as `shelf`, have to survive the round trip.
  const { imgs, goodsunit: [piece, box], ...rest } = stored
  expect(sent('modify')).toEqual([{
    bastype: 'goods',
    data: { ...rest, imgs: imgs.datasource, goodsunit: [piece, { ...box, retailprice: '170' }], deal2s: [] },
  }])
  // The reply holds only the gid, so the code must come from the editor's own values.
  expect(finish).toHaveBeenCalledWith({ ...reply({ gid: 7 }), code: '0107' })
})

test('toggled tags change their own bits only', async () => {
  answers.modify = {}
  const { page } = await opened({ gid: 7 })
  // The first two tags have the values 1 and 2. Tag 1 is set and goes off, 13 - 1 = 12; tag 2 is
  // not set and goes on, 12 + 2 = 14. The bits 4 and 8 stay.
  page.goodstags.slice(0, 2).forEach(tag => page.toggleTag(tag))
  await saveChanged(page)
  expect(sent('modify')).toMatchObject([{ data: { goodsinfo: { tag: 14 } } }])
})

test('a product keeps its tags when the list of tags does not load', async () => {
  Object.assign(answers, { modify: {}, getcanusedatalist: new ApiResult('error') })
  const { page } = await opened({ gid: 7 })
  // Nothing was edited, so no question comes up and the save can be awaited directly.
  await page.save()
  expect(sent('modify')).toMatchObject([{ data: { goodsinfo: { tag: 13 } } }])
})

test('for a refused code the editor proposes another one three times, then the operator has to type one', async () => {
  // The editor recognises a refused code by the word 编号 in the message, so the text matters here.
  answers.add = new ApiResult('error', '编号已存在', undefined, '', true)
  // Each proposal adds one plus sign, which makes the number of accepted proposals visible in the
  // code.
  answers.AutoCodeNum = ({ code }: { code: string }) => ({ ret: `${code}+` })
  const { page } = await opened({})
  page.values.fullname = '新锤'
  // Accepting a proposal changes the code but ends the save, so each round has to save again.
  for (let refusal = 0; refusal < 3; refusal++) {
    const saved = page.save()
    expect(await answer('confirm')).toBe('确认信息编号已存在，是否根据系统商品最大编号自动加1更新编号')
    await saved
  }
  // Three proposals are used up, so a notice takes the place of the dialog and nothing has to be
  // answered. The count goes back to zero.
  await page.save()
  expect(feedback.notice.text).toBe('编号已存在,手动输入!')
  expect(sent('AutoCodeNum')).toEqual([{ code: '0108', repeatcount: 0 }, { code: '0108+', repeatcount: 1 }, { code: '0108++', repeatcount: 2 }])
  expect(sent('add')).toHaveLength(4)

  // As the count has restarted, the fifth refusal asks again. Declining leaves the code as it was.
  const saved = page.save()
  await answer('cancel')
  await saved
  expect(page.values.code).toBe('0108+++')
})

test('a barcode that another product has is sent again once the operator wants it', async () => {
  // The call being answered is already among the recorded ones, so the first sees a length of 1
  // and is refused, and the second sees 2 and succeeds.
  answers.add = () => sent('add').length > 1 ? { gid: 8 } : new ApiResult('error', 'coderepeat')
  const { page, finish } = await opened({})
  page.values.fullname = '新锤'
  const saved = page.save()
  expect(await answer('confirm')).toBe('确认信息条码重复，是否继续')
  await saved
  const [refused, repeated] = sent('add')
  expect(repeated).toEqual({ ...refused, data: { ...refused.data, goodsinfo: { ...refused.data.goodsinfo, disablebarcoderepet: true } } })
  expect(finish).toHaveBeenCalledOnce()
})

test('the first unit is always the base unit, and one unit is always the usual one', async () => {
  const { page: { units } } = await opened({ barcode: '69' })
  const box = { uid: 2, fullname: '盒', remark: '纸' }
  expect(units.goodsunit).toMatchObject([{ ufullname: '个', unittype: 1, usetype: 1, barcode: '69' }])
  units.addClick()
  units.unitListAll = [{ uid: 1, fullname: '个' }, box]
  expect(units.unitIndex).toBe(1)
  units.onUnitChosen(box)
  // The uid comes as text here and as a number in the list, and must still count as the same unit.
  units.onUnitChosen({ uid: '1', fullname: '个' })
  expect(feedback.notice.text).toBe('已经添加了相同单位!')
  expect(units.goodsunit[1]).toMatchObject({ ufullname: '盒', remark: '纸', unittype: 0, usetype: 0, unitrate: 1 })

  units.setUsual(units.goodsunit[1]!)
  // The usual unit is the one removed, so the mark has to return to the unit that is left.
  units.remove(units.goodsunit[1]!)
  expect(units.goodsunit).toMatchObject([{ ufullname: '个', usetype: 1 }])

  // A carton usually holds 20 base units, but as the base unit it is 1.
  units.changeClick(units.goodsunit[0]!)
  const carton = { uid: 3, fullname: '箱', unitrate: 20 }
  units.onUnitChosen(carton)
  expect(units.goodsunit).toMatchObject([{ ufullname: '箱', unittype: 1, unitrate: 1 }])

  // The operator began to replace the base unit, but then added a unit instead.
  units.changeClick(units.goodsunit[0]!)
  units.addClick()
  units.onUnitChosen(box)
  expect(units.goodsunit.map(({ ufullname }) => ufullname)).toEqual(['箱', '盒'])
})

// Without any values there is still one variant, with two empty names. With both attributes the
// second one changes fastest, so 2 x 2 values give four variants.
test.each([
  [[], [], [['', '']]],
  [['红', '蓝'], [], [['红', ''], ['蓝', '']]],
  [['红', '蓝'], ['M', 'L'], [['红', 'M'], ['红', 'L'], ['蓝', 'M'], ['蓝', 'L']]],
])('the values %j and %j make the variants %j', (deal1names, deal2names, skus) => {
  expect(skusOf(deal1names, deal2names).map(({ deal1name, deal2name }) => [deal1name, deal2name])).toEqual(skus)
})

test('the product takes the values and the opening stock that their pages hand back', async () => {
  const { page } = await opened({ gid: 7 })
  // The product already has 红, which keeps its place and is not added twice.
  page.onPageResult({ dealList: [], dealGroupList: [{ details: [{ fullname: '蓝' }, { fullname: '红' }] }] }, 'goodsnewattr')
  expect(page.variants.attr1datas.map(({ fullname }) => fullname)).toEqual(['红', '蓝'])
  const row = { sid: 1, sfullname: '总仓', deal1name: '红', deal2name: '', unionkey: 'k' }
  // The row with quantity 0 is dropped and the text '5' becomes a number. Equal rows are not
  // merged, so the total is 5 + 5 = 10.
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
  // Stock without a colour matches no variant made from 红, so the page must get an extra one with
  // an empty name.
  page.variants.initstock.push({ ...entry, deal1name: '' })
  expect(skus()).toEqual(['红', ''])
})

test('a value renamed in the chooser is saved with its new name, also in the opening stock', async () => {
  answers.modify = {}
  const { page } = await opened({ gid: 7 })
  const openView = vi.spyOn(page, 'openView').mockReturnValue()
  page.variants.openChooser()
  const { onRenamed } = openView.mock.lastCall![1] as { onRenamed(before: object, now: object): void }
  onRenamed({ dealid: 3, fullname: '红' }, { dealid: 3, fullname: '酒红' })
  // The rename was stored in the chooser, so it does not count as an edit of this product.
  expect(page.dataChanged).toBe(false)
  // Somebody else has renamed the value again before it is handed back.
  page.onPageResult({ dealList: [{ dealid: 3, fullname: '深红' }] }, 'goodsnewattr')
  // The value is matched by its dealid and keeps its `sortno`. The stock row follows the new name,
  // and its key is rebuilt from the sid and both names, the second being empty.
  await saveChanged(page)
  expect(sent('modify')).toMatchObject([{ data: {
    deal1s: [{ dealid: 3, fullname: '深红', sortno: 2 }],
    initstock: [{ deal1name: '深红', unionkey: '1\u0001深红\u0001' }],
  } }])
})

test('a code is proposed only when another category is chosen', async () => {
  const { page } = await opened({ gid: 7 })
  page.values.parentid = 2
  const confirm = (parentid: number | string) => {
    page.chooseCategory()
    page.onPageResult({ parentid, parentfullname: '手动工具' }, 'dealerclassfiyselector')
  }
  // The same category as text instead of a number is no change.
  confirm('2')
  expect(sent('getnewcode')).toEqual([])
  confirm(5)
  await vi.waitFor(() => expect(page.values).toMatchObject({ parentid: 5, parentfullname: '手动工具', code: '0108' }))
})

test('a product has five pictures at most and none twice, those being uploaded included', async () => {
  let arrive = () => {}
  const slowly = new Promise<void>(done => arrive = done)
  // The uploads stay pending until `arrive` is called, and each url equals the chosen name, so the
  // final order can be compared.
  vi.spyOn(Request, 'uploader').mockImplementation(files => slowly.then(() => [files].flat().map(({ tempPath = '' }) => ({ url: tempPath }))))
  const { page } = await opened({ gid: 7 })
  const choose = (name: string) => page.pictures.onChosen([{ tempPath: name, md5: name }])
  for (const name of ['b', 'b']) choose(name)
  expect(feedback.notice.text).toBe('已过滤重复文件')
  for (const name of ['c', 'd', 'e', 'f']) choose(name)
  // One stored picture and the pending b, c, d and e make five, so f is left out.
  expect([page.uploads.length, page.pictures.hasRoom]).toEqual([4, false])
  arrive()
  await vi.waitFor(() => expect(page.uploads).toEqual([]))
  expect(page.pictures.imglist.map(({ url }) => url)).toEqual(['a.png', 'b', 'c', 'd', 'e'])
})
