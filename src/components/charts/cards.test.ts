/*
 * Mounts the chart cards and checks what the operator reads on them: sums, legends, ranked figures
 * and buttons. The rows hold negative, missing and non-numeric figures. For the share chart, the
 * options handed to `XChartHost` are compared with the legend and the header, because a figure
 * below 0 is treated differently in each.
 */
import { mount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import ShareChart from './ShareChart.vue'
import XChartHost from './XChartHost.vue'
import XRanking from './XRanking.vue'
import XStatistics from './XStatistics.vue'

// These classes ignore the callback they are given, so nothing in these tests may wait for a size
// or for a card to come into view.
for (const name of ['ResizeObserver', 'IntersectionObserver']) vi.stubGlobal(name, class { observe() {} disconnect() {} })

test('a figure below 0 is an empty slice, but counts in the sum and stands last in the legend', () => {
  const rows = [{ name: 'a', money: 300 }, { name: 'b', money: -50 }, { name: 'c', money: 120.005 }]
  const card = mount(ShareChart, { props: { rows, metric: '金额', values: true } })
  const [{ data }] = card.getComponent(XChartHost).props('options')!.series as [{ data: { value: number }[] }]
  expect(data.map(({ value }) => value)).toEqual([300, 0, 120.005])
  expect(card.findAll('li').map(entry => entry.text())).toEqual(['a￥300', 'c￥120.01', 'b￥-50'])
  // 300 - 50 + 120.005 is 370.005, rounded up to cents. Adding up the slices instead, with 0 for
  // "b", would give 420.01.
  expect(card.get('header b').text()).toBe('￥370.01')
})

test.each([
  ['毛利', '￥0'],
  ['笔数', '7'],
])('a value that is no number counts as 0 (%s)', (metric, sum) => {
  // The second row has no `total` at all, so the profit is 0. The text "4" does count as a number:
  // 3 + 4 gives 7.
  const rows = [{ name: 'a', num: 3, total: '**' as unknown as number }, { name: 'b', num: '4' as unknown as number }]
  expect(mount(ShareChart, { props: { rows, metric } }).get('header b').text()).toBe(sum)
})

test('a ranked figure that the service left out shows as "–", a missing unit as nothing', () => {
  const rows = [{ name: 'a', tnum: 3, uname: '(箱)' }, { name: 'b', tnum: null, uname: '(箱)' }, { name: 'c', tnum: null, uname: '￥' }, { name: 'd', tnum: 1 }]
  const ranking = mount(XRanking, { props: { dataList: rows.map(row => ({ ...row, percent: 4 })) } })
  // Without a figure its unit is dropped too, whether that is "(箱)" or "￥". Only a row with a
  // figure shows one.
  expect(ranking.findAll('.ranking__value').map(value => value.text())).toEqual(['3(箱)', '–', '–', '1'])
})

test('periods have a fixed order, and new figures show in the ranking that was chosen', async () => {
  const listOf = (name: string) => ({ list1: [{ name: `${name}1`, tnum: 1, percent: 1 }], list2: [{ name: `${name}2`, tnum: 1, percent: 1 }] })
  const card = mount(XStatistics, { props: { select: [30, -30], ranking: true, count: true, datasource: { list: listOf('a') } } as object })
  const buttons = card.findAll('button')
  expect(buttons.map(button => button.text())).toEqual(['上月', '本月', '销售金额', '销售数量'])
  // The first two buttons are the periods, so index 3 is the ranking by quantity, whose rows come
  // from `list2`.
  await buttons[3]!.trigger('click')
  expect(card.emitted('countClick')).toEqual([['销售数量']])
  await card.setProps({ datasource: { list: listOf('b') } })
  // "b2" stands in `list2` of the new data. A card that fell back to the first ranking would show
  // "b1".
  expect(card.text()).toContain('b2')
})
