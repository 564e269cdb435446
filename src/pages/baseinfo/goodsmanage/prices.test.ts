/*
 * Checks how price rows are built, how an edited price spreads to other rows, and how rows survive
 * being handed back and read again. The cases start from one product with two colours and three
 * units, whose six rows come colour by colour. `goods` is shared, but rows are built from it
 * afresh, so edits stay apart.
 */
import { expect, test } from 'vitest'
import { barcodeFormats, copyPrices, type PricedGoods, priceRows, pricesBySku } from './prices'

const unit = (ufullname: string, unitrate: number, barcode: string) => ({ uid: unitrate, ufullname, unitrate, barcode, unittype: 0, usetype: 0 })
/**
 * Red has two codes, of which `dealbarcode` wins; blue has to fall back to `barcode`.
 */
const goods: PricedGoods = {
  attr1datas: [{ fullname: '红', dealbarcode: '1', barcode: 'x' }, { fullname: '蓝', barcode: '2' }],
  attr2datas: [],
  goodsunit: [unit('个', 1, '77'), unit('盒', 12, '88'), unit('箱', 144, '99')],
}

/** The retail prices of all rows (个, 盒 and 箱 in red, then in blue) after `price` was typed in the row `at`. */
function retail(at: number, price: string, rules: { sameprice?: boolean, scaleprice?: boolean }) {
  const rows = priceRows(goods)
  rows[at]!.retailprice = price
  copyPrices(rows, rows[at]!, { sameprice: false, scaleprice: false, ...rules })
  return rows.map(({ retailprice }) => retailprice)
}

// With rates of 1, 12 and 144, a price of 25 for 盒 gives 25 / 12 = 2.08 for 个 and 25 * 144 / 12 =
// 300 for 箱. Converted prices are numbers; typed or copied ones stay text.
test.each([
  ['without a rule a price is not copied', 0, '2', {}, ['2', '', '', '', '', '']],
  ['a price is copied to the same unit of other colours', 1, '24', { sameprice: true }, ['', '24', '', '', '24', '']],
  ['the price of a piece is converted for the larger units', 0, '2', { scaleprice: true }, ['2', 24, 288, '', '', '']],
  ['the price of a box is converted for the piece, too', 1, '24', { scaleprice: true }, [2, '24', 288, '', '', '']],
  ['converted prices are rounded like all prices', 1, '25', { scaleprice: true }, [2.08, '25', 300, '', '', '']],
  ['both rules together reach all units of all colours', 1, '24', { sameprice: true, scaleprice: true }, [2, '24', 288, 2, '24', 288]],
])('%s', (_, at, price, rules, expected) => {
  expect(retail(at, price, rules)).toEqual(expected)
})

test('barcodes are composed on the first visit only; later ones keep what was handed back, also where it is empty', () => {
  const rows = priceRows(goods)
  expect(rows.map(({ barcode }) => barcode)).toEqual(['771', '881', '991', '772', '882', '992'])
  expect(barcodeFormats.map(format => format(rows[0]!))).toEqual(['771', '177', ''])

  rows[0]!.retailprice = '3'
  // Four of the six rows are dropped here. Their barcodes come back empty instead of being
  // composed again, because `skus` has entries.
  const skus = pricesBySku(rows.slice(0, 2), goods)
  expect(skus).toMatchObject([{ deal1name: '红', plus: [{ retailprice: '3' }, {}], initstock: {} }, { deal1name: '蓝', plus: [] }])
  expect(priceRows({ ...goods, skus }).map(({ barcode, retailprice }) => barcode + retailprice)).toEqual(['7713', '881', '', '', '', ''])
})
