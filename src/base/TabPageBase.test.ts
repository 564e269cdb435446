/*
 * Checks that a tab page passes a result on to the section of its current tab. The sections are
 * real pages with spies on `onPageResult`, and the `refs` given to `attach` hold them in both
 * shapes that Vue can produce.
 */
import { expect, test, vi } from 'vitest'
import type { PageEntry } from '@/platform/pages'
import { BasePage } from './BasePage'
import { PageScope } from './overlay'
import { TabPageBase } from './TabPageBase'

test('hands a result to the section on display, whether Vue gives its reference alone or in a list', () => {
  const sections = [new BasePage(), new BasePage()]
  const results = sections.map(section => vi.spyOn(section, 'onPageResult'))
  const page = new TabPageBase()
  page.attach({ entry: { route: 'pages/tab/data/data' } as PageEntry, scope: new PageScope(), refs: () => ({ item0: { page: sections[0] }, item2: [{ page: sections[1] }] }) })

  page.onPageResult('a', 'storeselector')
  page.onTabChange(2)
  page.onPageResult('b', 'storeselector')
  // `item1` has no reference, so `section()` is undefined and 'c' reaches neither spy.
  page.onTabChange(1) // This tab has no section yet.
  page.onPageResult('c', 'storeselector')
  expect(results.map(({ mock }) => mock.calls)).toEqual([[['a', 'storeselector']], [['b', 'storeselector']]])
  // Opening tab 2 first leaves a hole at index 1, which the later change to tab 1 fills.
  expect(page.tabActivedIndexes).toEqual([true, true, true])
})
