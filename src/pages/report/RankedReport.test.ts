/*
 * Tests that a ranking shows the answer to its latest query, and that it follows or keeps the
 * period as the report says. `opened` loads a page against a fake service, and the tests answer
 * the ranking's queries by hand, in the order they need.
 */
import { expect, test } from 'vitest'
import { type Call, fakeService } from '@/services/fakeService'
import { RankedReport } from './RankedReport'

class Ranked extends RankedReport {
  override pageId = 'buy_sta_did'
  override readonly measures = [{ text: '金额', field: 'totalmoney' }, { text: '数量', field: 'qty' }]
}

/** The page with the queries of its ranking, which ask for a "tree"; those of the list don't. */
function opened(Page = Ranked) {
  const calls = fakeService()
  const page = new Page()
  page.onLoad({ begindate: '2026-12-01' })
  // `queries` filters the calls anew each time, so it also finds queries sent after the page was
  // opened.
  return { page, queries: () => calls.filter(({ data }) => data.reportparam.displaytype) }
}

const asked = ({ data: { conditionparam, reportparam } }: Call) => `${conditionparam.begindate} ${reportparam.orders}`
const ranked = (totalmoney: number) => ({ datasource: [{ totalmoney }], sumdatasource: { totalmoney: 200 } })

test('a late answer to an earlier query never replaces the ranking asked for last', async () => {
  const { page, queries } = opened()
  page.onSortChange('sortR')
  page.onSortChange('sortR')
  page.clickDataTab(1)
  // The first tap turns the initial 'desc' into 'asc', the second turns it back, and the tab
  // change keeps 'desc' for `qty`.
  expect(queries().map(asked)).toEqual(['2026-12-01 ', '2026-12-01 totalmoney asc', '2026-12-01 totalmoney desc', '2026-12-01 qty desc'])
  await queries()[3]!.answer(ranked(50))
  expect(page.ranking.rows).toEqual([{ totalmoney: 50 }])
  await queries()[0]!.answer(ranked(1))
  await queries()[1]!.answer(ranked(2))
  expect(page.ranking.rows).toEqual([{ totalmoney: 50 }])
  // Set directly, because `clickDataTab` would clear the rows. The share is then 50 of 200, or 25.
  page.dataTabIndex = 0
  expect(page.rankShare(page.ranking.rows[0]!)).toBe(25)
  // Plain division would give 25 here, too.
  expect(page.rankShare({ totalmoney: -50 }, -200)).toBe(0)
})

test.each([[false, ['2026-12-01 ', '2026-11-01 '], false], [true, ['2026-12-01 '], true]])('only a ranking that keeps its period (%s) names its days once another period is chosen', (keeps, days, tells) => {
  const { page, queries } = opened(class extends Ranked {
    override readonly rankingKeepsPeriod = keeps
  })
  expect(page.rankDays).toBe('')
  page.conditionparam.begindate = '2026-11-01'
  page.onPeriodChosen()
  expect(queries().map(asked)).toEqual(days)
  expect(page.rankDays.startsWith('2026-12-01')).toBe(tells)
})
