import { expect, test } from 'vitest'
import { mixinBarOptions, mixinPieOptions, parseBarData, parsePieData } from './chartOptions'

test('a composed chart keeps what it leaves out, and leaves the next one alone', () => {
  const [first, second] = [mixinBarOptions({ color: ['#60BA8C'], xAxis: [{ data: [] }], series: [{ name: '金额' }, { name: '毛利' }] }), mixinBarOptions({})]
  expect(first).toMatchObject({ color: { 0: '#60BA8C', 1: '#5ab1ef' }, xAxis: [{ boundaryGap: true }], series: [{ type: 'line', name: '金额' }, { name: '毛利' }] })
  expect(second.color![0]).toBe('#2ec7c9')
  expect(mixinPieOptions({ series: [{ radius: [40, 60] }] }).series).toMatchObject([{ type: 'pie', center: ['50%', '50%'], radius: [40, 60] }])
})

test('rows become slices and points in their own order', () => {
  const rows = [{ name: '王强', money: 1.5 }, { name: '张丽娟', money: 2.25 }]
  expect(parsePieData(rows, 'money', 'name', true)).toEqual(rows.map(row => ({ value: row.money, name: row.name, count: 3.75, row })))
  expect(parseBarData(rows, 'money', 'name').categorys.map(({ value }) => value)).toEqual(['王强', '张丽娟'])
})
