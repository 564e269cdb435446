// @vitest-environment node
import { expect, test } from 'vitest'
import type { Attribute } from './records/attributes'
import { must, useBillDesk } from './testing/billdesk'

const desk = useBillDesk()

/**
 * The caller gives the whole payload, including the kind of record, as these tests work with
 * units, groups, colours and products.
 */
const manager = (verb: string, payload: object) => desk.call(`qx.erp.bll.bas.baseinfomanager.${verb}`, payload)
/**
 * The large page size is there to get the whole list in one reply.
 */
const list = async (bastype: string, condition: object = {}) =>
  (await must(manager('getlist', { conditionparam: { bastype, ...condition }, reportparam: { pagerow: 9999 } }))).datasource
const goodsOf = (name: string) => must(manager('getone', { bastype: 'goods', data: { gid: desk.goods(name).gid } }))

test('a new name of a unit shows on products and unit groups; a unit in use is not deleted, and only one is the default', async () => {
  const box = desk.company.units.find(({ fullname }) => fullname === '盒')!
  await must(manager('modify', { bastype: 'unit', data: { uid: box.uid, fullname: '小盒', remark: '纸', isdefault: '' } }))
  expect((await goodsOf('羊角锤')).goodsunit[1].ufullname).toBe('小盒')
  // Names and rates are joined in the same order, so `把,小盒` with `1:12` means 12 of the first unit
  // in a box.
  expect((await list('goodsunittemplate'))[0]).toMatchObject({ detailnames: '把,小盒', detailunitrates: '1:12' })
  expect(await manager('setenable', { bastype: 'unit', data: { uid: box.uid, flag: true } })).toMatchObject({ type: 'error', msg: '还有商品使用单位“小盒”，不能删除' })

  await must(desk.call('qx.erp.bll.bas.unit.setdefaultunit', { uid: box.uid }))
  expect((await must(manager('getbasunit', {})))[0]).toMatchObject({ unitname: '小盒', unitrate: 1 })
  // Exactly one unit may be the default. The remark shows that setting it left the rest of the
  // record alone.
  expect((await list('unit')).filter(({ isdefault }: { isdefault: number }) => isdefault)).toMatchObject([{ uid: box.uid, remark: '纸' }])
})

test('a unit group is stored without its empty row, and needs a rate for each unit', async () => {
  // The third row has no unit, like the empty last row of an editor, and must not be stored.
  const save = (unitrate: unknown) => manager('add', { bastype: 'goodsunittemplate', data: {
    info: { id: 0, fullname: '' }, details: [{ uid: 1, unitrate: 1 }, { uid: 2, unitrate }, { uid: 0, ufullname: '', unitrate: '' }],
  } })
  expect((await save('')).type).toBe('error')
  // The rate sent as text becomes part of `1:6`. Only two details are left, the first of them with
  // unit type 1.
  expect(await must(save('6'))).toMatchObject({ fullname: '', detailunitrates: '1:6', details: [{ unittype: 1 }, { unittype: 0 }] })
})

test('a renamed colour keeps its stock; colours and sizes have values and groups of their own', async () => {
  const [value, size] = ['藏青', 'M'].map(name => desk.company.attributes.find(({ fullname }) => fullname === name)!) as [Attribute, Attribute]
  // Asks by the ids of colour and size, not by their names, so the same question can be put again
  // after the renaming. Only one variant is asked for, so the first value of the reply is the
  // right one.
  const stock = async () => {
    const { gid, units } = desk.goods('反光工作服')
    const ginfos = [{ gid, uid: units[0]!.uid, deal1id: value.dealid, deal2id: size.dealid }]
    const [row] = Object.values(await must(desk.call('qx.erp.bll.bas.goods.getqtylistbygoods', { sid: 1, ginfos })))
    return (row as { realqty: number }).realqty
  }
  const before = await stock()
  // With a stock of 0, the comparison after the renaming would prove nothing.
  expect(before).toBeGreaterThan(0)
  await must(manager('modify', { bastype: 'deal', data: { ...value, dealtype: '0', fullname: '深蓝' } }))
  expect(await stock()).toEqual(before)
  expect((await goodsOf('反光工作服')).initstock[0].deal1name).toBe('深蓝')

  const names = (rows: { fullname: string }[]) => rows.map(({ fullname }) => fullname)
  // The list of values takes 1 for colours, while the colour records and their groups use 0.
  expect(names(await list('deal', { dealtype: 1 }))).toEqual(['深蓝', '灰色', '橙色', '黑色', '棕色', '荧光黄', '军绿'])
  expect(names(await list('goodsdealtemplate', { dealtype: 0 }))).toEqual(['工装三色'])
  const info = { id: 0, fullname: '两色', dealtype: 0 }
  const group = (details: string[]) => manager('add', { bastype: 'goodsdealtemplate', data: { info, details: details.map(fullname => ({ fullname })) } })
  // No colour is called 藏青 any more since the renaming above, so a group with that name is
  // refused.
  expect((await group(['深蓝', '藏青'])).type).toBe('error')
  expect(await must(group(['深蓝', '灰色']))).toMatchObject({ detailnames: '深蓝,灰色' })
})
