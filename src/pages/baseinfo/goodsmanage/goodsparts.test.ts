/*
 * Runs the pages for a product's opening stock, fields, unit groups and attributes against a fake
 * service, and checks what they send to it or hand back to their opener. `answers` and `calls` are
 * made anew before each test. A test fills in `answers` first, because the pages ask for their
 * data while they open; `opened` then waits for that and replaces `finish`, so that results can be
 * read from the spy. Within one test `answers` may change between two pages.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import type { BasePage } from '@/base/BasePage'
import { config } from '@/core/config'
import { openedPage } from '@/core/openedPage'
import { feedback } from '@/platform/feedback'
import { ApiResult } from '@/services/ApiResult'
import { type Call, fakeService, settled } from '@/services/fakeService'
import { AttrGroupEditor } from './attrgroupeditor'
import { FieldSet } from './fieldset'
import { GoodsAttr } from './goodsattr'
import { GoodsNewAttr } from './goodsnewattr'
import { GoodsNewUnits } from './goodsnewunits'
import { QtyBeginPeriod } from './qtybeginperiod'
import { UnitGroupEditor } from './unitgroupeditor'

/** What the service answers: to the lists of base information by the kind of record, to all other calls by the method. */
let answers: Record<string, unknown>
let calls: Call[]
beforeEach(() => {
  answers = {}
  calls = fakeService(({ name, data }) => {
    const answer = answers[data.conditionparam?.bastype ?? name] ?? {}
    // An Error goes out as the same object, since a structured clone would lose its subclass.
    // Other answers are cloned, so a page that edits its records can't change what a later request
    // gets.
    return answer instanceof Error ? answer : structuredClone(answer)
  })
  vi.spyOn(config, 'hasPower').mockReturnValue(true)
  vi.spyOn(config, 'getErpCfg').mockReturnValue({ Deal1Enable: true, Deal1Name: '颜色', Deal2Enable: true, Deal2Name: '尺码' })
})
const refused = new ApiResult('error', '没有权限', undefined, '', true)
const sent = (method: string) => calls.filter(({ name }) => name === method).map(({ data }) => data)

/** The page once everything that it asks for has come. */
async function opened<T extends BasePage>(Page: new () => T, params: object = {}) {
  const page = openedPage(Page, params)
  const finish = vi.spyOn(page as BasePage, 'finish').mockReturnValue()
  await settled()
  return { page, finish }
}

test('opening stock has a row for each variant in each store; if the stores do not load, nothing is handed back', async () => {
  answers.getallList = [{ sid: 1, fullname: '总仓' }, { sid: 2, fullname: '门市' }]
  const entry = (sid: number, deal1name: string, qty: number) => ({ sid, deal1name, deal2name: '', qty })
  // Two of the three entries must vanish: green is no variant of the product, and store 7 is not
  // in the list of stores. Only the 4 red ones in store 2 find their row.
  const params = { skus: [{ deal1name: '红', deal2name: '' }, { deal1name: '蓝', deal2name: '' }], initstock: [entry(2, '红', 4), entry(1, '绿', 9), entry(7, '红', 9)] }
  const { page, finish } = await opened(QtyBeginPeriod, params)
  await page.save()
  // Rows run store by store, and within a store variant by variant. Arrays have to match in length
  // here, so the bare `{ sid: 2 }` still proves that there are exactly four rows.
  expect(finish.mock.lastCall![0]).toMatchObject({ data: [
    { sid: 1, deal1name: '红', initqty: 0, unionkey: '1\u0001红\u0001' }, { sid: 1, deal1name: '蓝' }, { sid: 2, deal1name: '红', initqty: 4 }, { sid: 2 },
  ] })
  page.allqty = '5'
  page.changesure()
  expect(page.storedatas.map(({ initqty }) => initqty)).toEqual([5, 5, 5, 5])

  answers.getallList = refused
  const failed = await opened(QtyBeginPeriod, params)
  await failed.page.save()
  expect(failed.finish).not.toHaveBeenCalled()
})

test('settings that did not load are not saved; loaded ones are saved as switches, with their names unchanged', async () => {
  answers.getconfigdatasource = refused
  await (await opened(FieldSet)).page.save()
  expect(sent('saveconfigdatasource')).toEqual([])

  answers.getconfigdatasource = { detail: { g_guige_enable: false, enable_helpcode: true, weightname: '毛重', volumename: '' } }
  const { page } = await opened(FieldSet)
  // Toggling turns the weight off although the answer doesn't mention it: a switch missing from
  // the answer counts as on. An empty name is replaced by a default, while 毛重 stays.
  page.toggle('enableweight')
  void page.save()
  await vi.waitFor(() => expect(sent('saveconfigdatasource')).toEqual([{ _companyinfo: {}, detail: {
    g_guige_enable: false, g_xinghao_enable: true, enable_helpcode: true, enableweight: false, weightname: '毛重', enablevolume: true, volumename: '体积（m³）',
  } }]))
  page.onUnload()
})

const units = [{ uid: 1, fullname: '个' }, { uid: 2, fullname: '盒' }, { uid: 3, fullname: '箱', unitrate: 20 }]
const group = { id: 9, fullname: '灯具', details: [
  { uid: 1, ufullname: '个', unitrate: 1, unittype: 1, detailid: 31 }, { uid: 2, ufullname: '盒', unitrate: 10, unittype: 0, detailid: 32 },
] }

test('a unit group whose rate was changed keeps its name and the other fields of its rows', async () => {
  answers = { unit: { datasource: units }, goodsunittemplate: { datasource: [group] }, getbasunit: [{ uid: 2 }] }
  const { page } = await opened(GoodsNewUnits)
  page.addgroup(page.unitgroup.rows[0])
  page.group.unit1rate = 0.5
  await page.savegroup()
  expect(sent('modify')).toEqual([])
  page.group.unit1rate = 12
  await page.savegroup()
  const [{ data }] = sent('modify')
  // The rate 12 comes from `unit1rate`, which `details` puts over the 10 that the row still holds.
  // The last row has no unit; its uid of 0 exempts it from the check of rates.
  expect(data).toMatchObject({ info: { id: 9, fullname: '灯具' }, details: [{ detailid: 31, unitrate: 1 }, { detailid: 32, unitrate: 12 }, { uid: 0, ufullname: '' }] })

  // A new group starts with the company's default unit, and a chosen unit with its usual rate.
  page.addgroup()
  expect(page.group.goodsarr[0]).toMatchObject({ uid: 2, unitrate: 1, unittype: 1 })
  page.group.choose('first')
  // The first auxiliary unit gets the form's `usualRate`, here 1, as no rate was typed. The
  // further one brings its own 20, which takes precedence.
  page.group.take(units[0]!, 0)
  page.group.choose(page.group.unitarray[0]!)
  page.group.take(units[2]!, 2)
  await page.savegroup()
  expect(sent('add')[0].data).toMatchObject({ info: { id: 0, fullname: '' }, details: [{ uid: 2 }, { uid: 1, unitrate: 1 }, { uid: 3, unitrate: 20, ufixedname: '辅助单位2' }] })
})

test('the editor of unit groups tells what is missing, one thing at a time', async () => {
  answers.unit = { datasource: units }
  const { page, finish } = await opened(UnitGroupEditor, { type: 'add' })
  // Tries to save and gives the message shown last. The steps below follow the order of the
  // checks: name, units, rates, repeated units.
  const told = async () => {
    await page.save()
    return feedback.notice.text
  }
  const choose = (row: Parameters<typeof page.choose>[0], unit: number) => {
    page.choose(row)
    page.group.take(units[unit]!, unit)
  }
  expect(await told()).toBe('请输入组名')
  page.group.fullname = '灯具'
  expect(await told()).toBe('请选择单位')
  choose('base', 0)
  choose('first', 1)
  // Here a chosen unit starts without a rate, and an empty one counts as 0.
  expect(await told()).toBe('单位关系必须大于或者等于1')
  page.group.unit1rate = 10
  page.addotherunit()
  expect(await told()).toBe('请选择单位')
  choose(page.group.unitarray[0]!, 1)
  // Rates are checked before repetition, so the second 盒 needs a valid one to get that far.
  page.group.unitarray[0]!.unitrate = 100
  expect(await told()).toBe('请不要选择相同单位')
  choose(page.group.unitarray[0]!, 2)
  await page.save()
  expect(finish).toHaveBeenCalledWith({ data: 'reload' })
  expect(sent('add')[0].data.details).toMatchObject([{ uid: 1, unitrate: 1 }, { uid: 2, unitrate: 10 }, { uid: 3, unitrate: 20 }])
})

test('the editor of a group for the second attribute offers the values of that attribute, and keeps those beyond the first twenty', async () => {
  // Ids 1 to 20 are named 20码 to 39码. Of the held values, 21码 is among them and 52码 is not, so the
  // latter survives only if the page keeps it from the group.
  const offered = Array.from({ length: 20 }, (_, at) => ({ dealid: at + 1, dealname: `${at + 20}码`, value: String(at + 1) }))
  answers.getgoodsdealvaluesdatasource = { datasource: offered }
  const held = { id: 4, fullname: '鞋码', details: [{ dealid: 2, fullname: '21码' }, { dealid: 33, fullname: '52码' }] }
  const { page } = await opened(AttrGroupEditor, { type: 1, data: held })
  page.attrdatas[0]!.checked = true
  await page.save()
  // The attribute is counted from 1 in the request for values, but from 0 in the page's `type` and
  // in the saved group.
  expect(sent('getgoodsdealvaluesdatasource')[0].conditionparam.dealtype).toBe(2)
  expect(sent('modify')[0].data).toEqual({ info: { id: 4, fullname: '鞋码', dealtype: 1 }, details: [{ fullname: '20码' }, { fullname: '21码' }, { fullname: '52码' }] })
})

test('a value that is marked by itself and in a group is handed back once; if the values do not load, nothing is handed back', async () => {
  answers.getgoodsdealvaluesdatasource = { datasource: [{ dealid: 1, dealname: '红' }, { dealid: 2, dealname: '蓝' }] }
  // Red is also marked by itself at the start; green is in the group but not among the loaded
  // values.
  answers.goodsdealtemplate = { datasource: [{ id: 1, fullname: '全部', details: [{ dealid: 1, fullname: '红' }, { dealid: 5, fullname: '绿' }] }] }
  const { page, finish } = await opened(GoodsAttr, { deal1s: [{ fullname: '红' }] })
  page.attributes[0]!.groups.rows[0]!.checked = true
  page.onArrowClick()
  expect(finish.mock.lastCall![0]).toMatchObject({ data: { deal1s: [{ fullname: '红' }, { fullname: '绿' }], deal2s: [] } })

  answers.getgoodsdealvaluesdatasource = refused
  const failed = await opened(GoodsAttr, { deal1s: [{ fullname: '红' }] })
  failed.page.save()
  expect(failed.finish).not.toHaveBeenCalled()
})

test('the chooser hands back either values or groups, and asks before a change of the tab clears what is marked', async () => {
  answers.deal = { datasource: [{ dealid: 1, fullname: '红' }, { dealid: 2, fullname: '蓝' }, { dealid: 3, fullname: '绿' }] }
  answers.goodsdealtemplate = { datasource: [{ id: 1, fullname: '两色', details: [{ dealid: 1, fullname: '红' }, { dealid: 3, fullname: '绿' }] }] }
  answers.modify = { id: 1 }
  const { page, finish } = await opened(GoodsNewAttr)
  page.allDealList.rows[1]!.checked = true
  // This tab is open already, so the mark on 蓝 raises no question.
  void page.changeTab(0)
  expect(feedback.dialogs).toHaveLength(0)
  // The promise is awaited only after the dialog is answered, because the change itself waits for
  // that answer.
  const changed = page.changeTab(1)
  feedback.dialogs[0]!.answer('confirm')
  await changed

  await page.editGroup(page.allDealGroup.rows[0])
  expect(page.allDealList.rows.map(({ checked }) => checked)).toEqual([true, false, true])
  // Only 绿 is left, one fewer than a group needs.
  page.allDealList.rows[0]!.checked = false
  await page.saveGroup(page.currentGroup)
  expect(feedback.notice.text).toBe('属性组至少添加两个属性')
  page.allDealList.rows[1]!.checked = true
  await page.saveGroup(page.currentGroup)
  expect(sent('modify')[0].data).toEqual({ info: { id: 1, fullname: '两色', dealtype: 0 }, details: [{ fullname: '蓝' }, { fullname: '绿' }] })
  // A saved group is marked, and so it is handed back.
  page.save()
  expect(finish.mock.lastCall![0]).toMatchObject({ dealGroupList: [{ id: 1, details: [{}, {}] }] })
})
