// @vitest-environment node
import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest'
import { BillDesk, must } from './testing/billdesk'

let desk: BillDesk
beforeAll(async () => { desk = await BillDesk.open() })
afterAll(() => desk.close())
beforeEach(() => desk.reset())

const manager = (verb: string, data: object) => desk.call(`qx.erp.bll.bas.baseinfomanager.${verb}`, { bastype: 'goods', data })

/** As the editor loads it, and sends it back. */
async function goodsRecord(name: string) {
  const { imgs, ...record } = await must(manager('getone', { gid: desk.goods(name).gid }))
  return { ...record, imgs: imgs.datasource }
}

test('a taken code or barcode is refused; the barcode may be shared once the operator wants it', async () => {
  const { goodsinfo, goodsunit, ...rest } = await goodsRecord('羊角锤')
  const copy = { ...rest, goodsunit, initstock: [], goodsinfo: { ...goodsinfo, gid: 0, fullname: '羊角锤二' } }
  expect((await manager('add', copy)).msg).toMatch(/^编号.*已存在$/)
  const { ret } = await must(desk.call('qx.erp.bll.bas.BaseInfoManager.AutoCodeNum', { code: goodsinfo.code, repeatcount: 0 }))
  copy.goodsinfo.code = ret
  expect((await manager('add', copy)).msg).toBe('coderepeat')
  copy.goodsinfo.disablebarcoderepet = true
  expect(await must(manager('add', copy))).toMatchObject({ code: ret, barcode: goodsinfo.barcode })
})

test('what was traded stays; the rest of a goods changes everywhere', async () => {
  const document = desk.document(604, '海曙区老王五金店', [desk.line('羊角锤', 1, 118.35, 1)])
  const { billid } = await must(desk.bill('submit', document))
  const record = await goodsRecord('羊角锤')
  const { gid } = record.goodsinfo
  expect((await manager('setenable', { ...record.goodsinfo, flag: '1' })).msg).toContain('还有库存')
  expect((await manager('modify', { ...record, goodsunit: record.goodsunit.slice(0, 1) })).msg).toBe('单位“盒”已被单据使用，不能删除')
  expect((await manager('modify', { ...record, deal1s: [{ fullname: '红' }] })).msg).toContain('不能改变原有属性')

  const [unit] = record.goodsunit
  expect((await manager('modify', { ...record, goodsunit: [{ ...unit, retailprice: -5 }] })).msg).toBe('价格不能小于0')

  Object.assign(record.goodsinfo, { fullname: '木柄羊角锤', uf6: '甲' })
  Object.assign(record.goodsunit[1], { retailprice: '170', shelf: 'B3' })
  await must(manager('modify', record))
  const { goodsinfo, goodsunit } = await must(manager('getone', { gid }))
  expect([goodsinfo, goodsunit[1]]).toMatchObject([{ fullname: '木柄羊角锤', uf6: '甲' }, { retailprice: 170, shelf: 'B3' }])
  const { body0 } = await must(desk.bill('getfulldata', { billid, billtype: 604 }))
  expect(body0.datasource[0]).toMatchObject({ gfullname: '木柄羊角锤', retailprice: 170, mprice: 118.35 })
})
