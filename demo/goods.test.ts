// @vitest-environment node
import { expect, test } from 'vitest'
import { Sale } from './records/bills'
import { must, useBillDesk } from './testing/billdesk'

const desk = useBillDesk()

/**
 * The raw reply is returned, so a test can read the message of a refusal, or pass the reply to
 * `must` when it needs the data.
 */
const manager = (verb: string, data: object) => desk.call(`qx.erp.bll.bas.baseinfomanager.${verb}`, { bastype: 'goods', data })

/** The record of a product, as its editor sends it back. */
async function goodsRecord(name: string) {
  // The pictures arrive wrapped in an object but are sent back as a bare list, so they are taken
  // out and put back in that form.
  const { imgs, ...record } = await must(manager('getone', { gid: desk.goods(name).gid }))
  return { ...record, imgs: imgs.datasource }
}

test('a code or barcode of another product is refused; the barcode is accepted once the operator confirms it', async () => {
  const { goodsinfo, goodsunit, ...rest } = await goodsRecord('羊角锤')
  // The id 0 makes this a new product. Its code and barcode are still those of the hammer, so both
  // checks have something to find.
  const copy = { ...rest, goodsunit, initstock: [], goodsinfo: { ...goodsinfo, gid: 0, fullname: '羊角锤二' } }
  expect((await manager('add', copy)).msg).toMatch(/^编号.*已存在$/)
  // Asks for a free code, starting from the one that is taken.
  const { ret } = await must(desk.call('qx.erp.bll.bas.BaseInfoManager.AutoCodeNum', { code: goodsinfo.code, repeatcount: 0 }))
  // Only the code is replaced. The next attempt gets past the check of the code and is stopped by
  // the barcode.
  copy.goodsinfo.code = ret
  expect((await manager('add', copy)).msg).toBe('coderepeat')
  // This flag is the operator's confirmation. The product is then stored with the same barcode as
  // the hammer.
  copy.goodsinfo.disablebarcoderepet = true
  expect(await must(manager('add', copy))).toMatchObject({ code: ret, barcode: goodsinfo.barcode })
})

test('a barcode finds one variant, or the product with all its variants', async () => {
  const { gid, barcode, deal1s, deal2s } = desk.goods('反光工作服')
  // Each match becomes a text of colour, size and unit, such as `灰色 XL 套`.
  const found = async (barcodes: string) => (await must(desk.call('qx.erp.bll.bas.goods.searchgoodsbybarcodes', { barcodes })))
    .map(({ deal1name, deal2name, uname }: Record<string, string>) => [deal1name, deal2name, uname].join(' '))
  // The barcode of a variant is that of the product, followed by those of the colour and the size,
  // in this order.
  const variant = barcode + deal1s[1]!.barcode + deal2s[2]!.barcode
  expect(await found(variant)).toEqual(['灰色 XL 套'])
  expect(await found(barcode)).toHaveLength(12)
  expect(await found(barcode)).toContain('灰色 XL 套')

  // The stock report finds the same product by either barcode. The set folds its rows into one id.
  for (const keywords of [barcode, variant]) {
    const { datasource } = await desk.report('stock_select', { keywords })
    expect(new Set(datasource.map((row: { gid: number }) => row.gid))).toEqual(new Set([gid]))
  }
})

test('opening stock stays when a product gets its first colour or loses its last one; stock without a colour can be sold', async () => {
  const record = await goodsRecord('分体雨衣')
  // The unit is borrowed from another product, without its barcode, so that the new product does
  // not repeat it.
  const unit = { ...record.goodsunit[0], barcode: '' }
  const entry = { sid: 1, sfullname: '总仓', initqty: 40, deal1name: '', deal2name: '' }
  const goodsinfo = { fullname: '雨鞋', code: 'Y1', barcode: '' }
  const { gid } = await must(manager('add', { goodsinfo, goodsunit: [unit], deal1s: [], deal2s: [], initstock: [entry] }))
  // Sends the full list of colours each time, so a colour that is left out is removed from the
  // product.
  const change = (deal1s: string[], initstock?: object[]) => must(manager('modify', {
    goodsinfo: { ...goodsinfo, gid }, goodsunit: [unit], deal1s: deal1s.map(fullname => ({ fullname })), initstock,
  }))
  const stock = async () => {
    const { datasource } = await desk.report('stock_select', { gid })
    return datasource.map((row: { d1fullname: string, realqty: number }) => [row.d1fullname, row.realqty])
  }
  const red = { ...entry, initqty: 5, deal1name: '红' }
  await change(['红', '蓝'], [entry, red])
  // The 40 pairs from before the first colour are kept in a row of their own. Blue has no opening
  // entry and starts at 0.
  expect(await stock()).toEqual([['红', 5], ['蓝', 0], ['未分颜色', 40]])

  await change([], [entry, red])
  // Without colours, both entries fall together: 40 + 5 = 45.
  expect(await stock()).toEqual([['', 45]])

  await change(['红'], [entry, red])
  const sell = (mqty: number) => {
    // The line names the stock without a colour by the label that the stock report shows for it.
    const line = { ...desk.line('雨鞋', mqty, 100), deal1name: '未分颜色' }
    return desk.bill('submit', desk.document(Sale, '海曙区老王五金店', [line]))
  }
  // There are 45 pairs in all, but the 5 red ones do not count for this line, so 41 is one too
  // many and 40 is the most that can be sold.
  expect((await sell(41)).type).toBe('negative_orderstock_error')
  const { billid } = await must(sell(40))
  const { body0 } = await must(desk.bill('getfulldata', { billid, billtype: Sale }))
  expect(body0.datasource).toMatchObject([{ gfullname: '雨鞋', deal1name: '未分颜色' }])
})

test('a product that is restored keeps its colours, though one was deleted and made anew meanwhile: what was sold stays sold', async () => {
  const { goodsunit: [unit] } = await goodsRecord('分体雨衣')
  // Each colour starts with 4 pairs, and the sale below takes all of them.
  const entries = ['玫红', '湖蓝'].map(deal1name => ({ sid: 1, sfullname: '总仓', initqty: 4, deal1name, deal2name: '' }))
  const record = { goodsinfo: { fullname: '雨鞋' }, goodsunit: [{ ...unit, barcode: '' }], deal1s: [{ fullname: '玫红' }, { fullname: '湖蓝' }], initstock: entries }
  const { gid } = await must(manager('add', record))
  // No delivery is made in this test, so the sale alone has to bring the stock down to 0.
  desk.company.settings.EnableReceiveAndDeliveryByEnterprice = false
  const colours = desk.goods('雨鞋').deal1s
  const lines = colours.map(({ dealid }) => desk.line('雨鞋', 4, 100, 0, { deal1id: dealid }))
  await must(desk.bill('submit', desk.document(Sale, '海曙区老王五金店', lines)))

  // Flag 1 deletes and flag 0 restores. The product has to be sold out first, as one with stock is
  // refused.
  await must(manager('setenable', { gid, flag: '1' }))
  const colour = (verb: string, data: object) => must(desk.call(`qx.erp.bll.bas.baseinfomanager.${verb}`, { bastype: 'deal', data }))
  await colour('setenable', { dealid: colours[0]!.dealid, flag: 1 })
  // The new colour has the same name as the deleted one but is another record, so a match by name
  // alone could pick the wrong one.
  await colour('add', { fullname: '玫红', dealtype: 0 })
  await must(manager('setenable', { gid, flag: '0' }))
  await must(manager('modify', await goodsRecord('雨鞋')))
  const { datasource } = await desk.report('stock_select', { gid })
  // For each colour, 4 at the start less 4 sold is 0. A 4 here would mean that the sale had lost
  // its colour.
  expect(datasource.map((row: { d1fullname: string, realqty: number }) => [row.d1fullname, row.realqty])).toEqual([['玫红', 0], ['湖蓝', 0]])
})

test('a traded product keeps its units and attributes; its new name and prices show on old bills, too', async () => {
  // The last argument picks the second unit, the box, which the bill then keeps in use.
  const document = desk.document(Sale, '海曙区老王五金店', [desk.line('羊角锤', 1, 118.35, 1)])
  const { billid } = await must(desk.bill('submit', document))
  const record = await goodsRecord('羊角锤')
  const { gid } = record.goodsinfo
  expect((await manager('setenable', { ...record.goodsinfo, flag: '1' })).msg).toContain('还有库存')
  // Keeping only the first unit drops the box.
  expect((await manager('modify', { ...record, goodsunit: record.goodsunit.slice(0, 1) })).msg).toBe('单位“盒”已被单据使用，不能删除')
  expect((await manager('modify', { ...record, deal1s: [{ fullname: '红' }] })).msg).toContain('不能改变原有属性')

  const [unit] = record.goodsunit
  // The box is missing here as well, yet the answer is about the price, so prices are checked
  // before units in use.
  expect((await manager('modify', { ...record, goodsunit: [{ ...unit, retailprice: -5 }] })).msg).toBe('价格不能小于0')

  // The attempts above sent copies, so the record is still whole here and is now changed in place.
  Object.assign(record.goodsinfo, { fullname: '木柄羊角锤', uf6: '甲' })
  Object.assign(record.goodsunit[1], { retailprice: '170', shelf: 'B3' })
  await must(manager('modify', record))
  const { goodsinfo, goodsunit } = await must(manager('getone', { gid }))
  // The price was sent as text and comes back as a number.
  expect([goodsinfo, goodsunit[1]]).toMatchObject([{ fullname: '木柄羊角锤', uf6: '甲' }, { retailprice: 170, shelf: 'B3' }])
  const { body0 } = await must(desk.bill('getfulldata', { billid, billtype: Sale }))
  // The name and the retail price follow the product, while the price agreed on the bill stays at
  // 118.35.
  expect(body0.datasource[0]).toMatchObject({ gfullname: '木柄羊角锤', retailprice: 170, mprice: 118.35 })
})
