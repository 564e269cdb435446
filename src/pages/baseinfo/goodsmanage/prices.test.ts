import { expect, test } from 'vitest'
import { barcodeFormats, copyPrices, type PricedGoods, priceRows, pricesBySku } from './prices'

const unit = (ufullname: string, unitrate: number, barcode: string) => ({ uid: unitrate, ufullname, unitrate, barcode, unittype: 0, usetype: 0 })
const goods: PricedGoods = {
  attr1datas: [{ fullname: '红', dealbarcode: '1', barcode: 'x' }, { fullname: '蓝', barcode: '2' }],
  attr2datas: [],
  goodsunit: [unit('个', 1, '77'), unit('盒', 12, '88'), unit('箱', 144, '99')],
}

/** Retail prices in the order of the rows: 个, 盒, 箱 in red, then in blue. */
function retail(at: number, price: string, rules: { sameprice?: boolean, scaleprice?: boolean }) {
  const rows = priceRows(goods)
  rows[at]!.retailprice = price
  copyPrices(rows, rows[at]!, { sameprice: false, scaleprice: false, ...rules })
  return rows.map(({ retailprice }) => retailprice)
}

test.each([
  ['no rule', 0, '2', {}, ['2', '', '', '', '', '']],
  ['same unit', 1, '24', { sameprice: true }, ['', '24', '', '', '24', '']],
  ['by rate from one piece', 0, '2', { scaleprice: true }, ['2', 24, 288, '', '', '']],
  ['by rate from the box: a piece is a twelfth of it', 1, '24', { scaleprice: true }, [2, '24', 288, '', '', '']],
  ['in the precision of prices', 1, '25', { scaleprice: true }, [2.08, '25', 300, '', '', '']],
  ['all units of all colours', 1, '24', { sameprice: true, scaleprice: true }, [2, '24', 288, 2, '24', 288]],
])('a price goes over: %s', (_, at, price, rules, expected) => {
  expect(retail(at, price, rules)).toEqual(expected)
})

test('barcodes are composed once; what an earlier visit handed back comes first, also where it had none', () => {
  const rows = priceRows(goods)
  expect(rows.map(({ barcode }) => barcode)).toEqual(['771', '881', '991', '772', '882', '992'])
  expect(barcodeFormats.map(format => format(rows[0]!))).toEqual(['771', '177', ''])

  rows[0]!.retailprice = '3'
  const skus = pricesBySku(rows.slice(0, 2), goods)
  expect(skus).toMatchObject([{ deal1name: '红', plus: [{ retailprice: '3' }, {}], initstock: {} }, { deal1name: '蓝', plus: [] }])
  expect(priceRows({ ...goods, skus }).map(({ barcode, retailprice }) => barcode + retailprice)).toEqual(['7713', '881', '', '', '', ''])
})
