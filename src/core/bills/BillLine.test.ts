/*
 * Checks that missing parts leave no stray spaces or slash, and that "5m" is not repeated after a
 * name containing it.
 */
import { expect, test } from 'vitest'
import { goodsInUnit } from './BillLine'

test.each([
  [{ gfullname: '工作服', spec: '秋冬款', deal1name: '藏青', deal2name: 'XL', mufullname: '包' }, '工作服 秋冬款 藏青 XL /包'],
  [{ gfullname: '钢卷尺 5m', spec: '5m' }, '钢卷尺 5m'],
  [{ gfullname: '菜刀' }, '菜刀'],
])('%o is shown as %s', (line, text) => {
  expect(goodsInUnit(line)).toBe(text)
})
