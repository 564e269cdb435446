import { expect, test, vi } from 'vitest'
import request from '@/services/request'
import type { ReportQuery } from '@/services/analyzeService'
import { RankedReport } from './RankedReport'

class Ranked extends RankedReport {
  override pageId = 'buy_sta_did'
  override readonly measures = [{ text: '金额', field: 'totalmoney' }, { text: '数量', field: 'qty' }]
}

/** The ranking's queries say "tree"; the list's don't. */
function opened(Page = Ranked) {
  const replies: ((money: number) => void)[] = []
  const asked: string[] = []
  vi.spyOn(request, 'post').mockImplementation((_, query) => new Promise((resolve) => {
    const { reportparam, conditionparam } = JSON.parse(JSON.stringify(query)) as ReportQuery
    if (!reportparam.displaytype) return
    asked.push(`${String(conditionparam.begindate)} ${String(reportparam.orders)}`)
    replies.push(totalmoney => resolve({
      type: 'normal', reqid: '', msg: '', data: { datasource: [{ totalmoney }], sumdatasource: { totalmoney: 200 } } as never,
    }))
  }))
  const page = new Page()
  page.onLoad({ begindate: '2026-12-01' })
  return { page, replies, asked }
}

test('an answer to an older question never shows under a newer one', async () => {
  const { page, replies, asked } = opened()
  page.onSortChange('sortR')
  page.onSortChange('sortR')
  page.clickDataTab(1)
  expect(asked).toEqual(['2026-12-01 ', '2026-12-01 totalmoney asc', '2026-12-01 totalmoney desc', '2026-12-01 qty desc'])
  replies[3]!(50)
  await vi.waitFor(() => expect(page.ranking.rows).toEqual([{ totalmoney: 50 }]))
  replies[0]!(1)
  replies[1]!(2)
  await new Promise(resolve => setTimeout(resolve))
  expect(page.ranking.rows).toEqual([{ totalmoney: 50 }])
  page.dataTabIndex = 0
  expect(page.rankShare(page.ranking.rows[0]!)).toBe(25)
  expect(page.rankShare({ totalmoney: -50 }, -200)).toBe(0)
})

test.each([[false, ['2026-12-01 ', '2026-11-01 '], false], [true, ['2026-12-01 '], true]])('a ranking that keeps its period (%s) says so once another one is shown', (keeps, days, tells) => {
  const { page, asked } = opened(class extends Ranked {
    override readonly rankingKeepsPeriod = keeps
  })
  expect(page.rankDays).toBe('')
  page.conditionparam.begindate = '2026-11-01'
  page.onPeriodChosen()
  expect(asked).toEqual(days)
  expect(page.rankDays.startsWith('2026-12-01')).toBe(tells)
})
