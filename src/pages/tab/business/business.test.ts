/*
 * Checks where swipes lead on a page with four tabs, of which the swiper reports only the new
 * index and what moved it.
 */
import { expect, test, vi } from 'vitest'
import { PageScope } from '@/base/overlay'
import type { PageEntry } from '@/platform/pages'
import { BusinessTab } from './business'

test('a swipe from the first tab leads back to the tab where the last swipe began, if that was the third or fourth', () => {
  const list = { searchData: vi.fn(), closeSearchbar: vi.fn(), keepFirstPage: vi.fn() }
  const page = new BusinessTab()
  // Only the fourth tab has a list here, so `searchData` counts just the visits to that tab.
  page.attach({ entry: { route: 'pages/tab/business/business' } as PageEntry, scope: new PageScope(), refs: () => ({ item3: { page: list } }) })
  const swipe = (current: number, source = 'touch') => page.swiperChange({ detail: { current, source } })

  page.onTabChange(2)
  swipe(3)
  expect(list.searchData).toHaveBeenCalledTimes(1)
  // A change without the source "touch" is no swipe, and the tab stays.
  swipe(0, '')
  expect(page.tabIndex).toBe(3)
  page.onTabChange(0)
  swipe(1)
  expect([page.tabIndex, list.searchData.mock.calls.length]).toEqual([2, 1])
  swipe(1)
  page.onTabChange(0)
  page.preIndex = 1
  swipe(1)
  expect(page.tabIndex).toBe(1)
})
