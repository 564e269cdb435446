/*
 * Checks how a page's chart options are merged with the defaults, and how report rows are turned
 * into chart data.
 */
import { expect, test } from 'vitest'
import { mixinBarOptions, mixinPieOptions, parseBarData, parsePieData, themeOptions, themePieOptions } from './chartOptions'

test('a chart whose page names no colours or place gets the usual ones', () => {
  expect(mixinBarOptions({ series: [{ name: '金额' }] })).toEqual({ ...themeOptions, series: [{ name: '金额' }] })
  // A page's colours replace the whole default list; the two are not merged colour by colour.
  expect(mixinBarOptions({ color: ['#60BA8C'] }).color).toEqual(['#60BA8C'])
  // The defaults fill in each series field by field: this one keeps its own radius and still gets
  // the type and the centre.
  expect(mixinPieOptions({ series: [{ radius: [40, 60] }] })).toEqual({ ...themePieOptions, series: [{ type: 'pie', center: ['50%', '50%'], radius: [40, 60] }] })
})

test('rows become slices and points in their own order', () => {
  const rows = [{ name: '王强', money: 1.5 }, { name: '张丽娟', money: 2.25 }]
  // Each slice carries the same total, 1.5 + 2.25 = 3.75, and the very row it was made from.
  expect(parsePieData(rows, 'money', 'name', true)).toEqual(rows.map(row => ({ value: row.money, name: row.name, count: 3.75, row })))
  expect(parseBarData(rows, 'money', 'name').categorys.map(({ value }) => value)).toEqual(['王强', '张丽娟'])
})
