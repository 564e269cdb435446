/*
 * Checks how a list page and its `ListStore` load rows page by page, with a fake service in place
 * of the server. A page sends its first query as soon as it is opened; the tests then scroll,
 * pull, cancel or close it and settle the recorded calls by their index. As the test decides when
 * each call ends, it can let a reply or failure arrive late, after a newer query or after the page
 * has closed.
 */
import { beforeEach, describe, expect, it } from 'vitest'
import { watchEffect } from 'vue'
import { feedback } from '@/platform/feedback'
import { type Call, fakeService } from '@/services/fakeService'
import { ListPageBase } from './ListPageBase'
import type { ListQuery, ListReply } from './ListStore'

type Row = { id: number }

class Page extends ListPageBase<Row> {
  override conditionparam = { keywords: '' }
  /**
   * With two rows a page and a `rowcount` of 4, page 0 leaves more to load (4 > 2), and page 1 is
   * the last (4 > 4 is false).
   */
  override reportparam = { pagerow: 2, pagenumber: 0 }
}

let calls: Call[]
const ids = (page: Page) => page.datasource.map(row => row.id)
const rows = (...all: number[]) => all.map(id => ({ id }))

function opened() {
  const page = new Page()
  page.onLoad()
  return page
}

beforeEach(() => {
  calls = fakeService()
  // The notice is shared by all tests: the text left by a failure in one would break the checks
  // for '' in later ones.
  feedback.notice = { kind: 'none', text: '', mask: false }
})

describe('ListPageBase', () => {
  it('loads each page once, until all rows are there', async () => {
    const page = opened()
    expect(page.loadingstatus).toBe('loading')
    await calls[0]!.answer({ datasource: rows(1, 2), rowcount: 4, sumdatasource: { qty: 9 } })
    expect(page).toMatchObject({ loadingstatus: 'more', summary: { qty: 9 } })

    page.onReachBottom()
    // Sends nothing, because the status is 'loading' by now.
    page.onReachBottom()
    expect(calls.map(({ data }) => data.reportparam.pagenumber)).toEqual([0, 1])
    expect(page.loadingstatus).toBe('loading')
    await calls[1]!.answer({ datasource: rows(3, 4), rowcount: 4 })
    expect(ids(page)).toEqual([1, 2, 3, 4])
    expect(page.loadingstatus).toBe('noMore')
    page.onReachBottom()
    expect(calls).toHaveLength(2)
  })

  it('shows what a page writes into a row after it got the row in `dataHandler`', async () => {
    const seen: Row[] = []
    class Marking extends Page {
      override dataHandler(reply: ListReply<Row>, sent: ListQuery) {
        seen.push(...reply.datasource!)
        return super.dataHandler(reply, sent)
      }
    }
    const page = new Marking()
    page.onLoad()
    await calls[0]!.answer({ datasource: rows(1) })
    const drawn: number[] = []
    // Without the sync flush, the second run would come only after the check below.
    watchEffect(() => drawn.push(page.datasource[0]!.id), { flush: 'sync' })
    seen[0]!.id = 2
    expect(drawn).toEqual([1, 2])
  })

  it('loads a page again that failed or was cancelled, be it the first or the last one', async () => {
    const page = opened()
    await calls[0]!.fail()
    expect(feedback.notice.text).toBe('网络错误')
    expect(page).toMatchObject({ loadingstatus: 'more', empty: false })
    page.onReachBottom()
    await calls[1]!.answer({ datasource: rows(1, 2), rowcount: 4 })

    page.onReachBottom()
    await calls[2]!.fail()
    expect(page.loadingstatus).toBe('more')
    page.onReachBottom()
    page.cancelRequest()
    // Cancelling set the state to 'idle', not 'loaded', so `loadMore` doesn't count up and asks
    // for page 1 again.
    page.onReachBottom()
    await calls[4]!.answer({ datasource: rows(3, 4), rowcount: 4 })
    expect(calls.map(({ data }) => data.reportparam.pagenumber)).toEqual([0, 0, 1, 1, 1])
    expect(ids(page)).toEqual([1, 2, 3, 4])
  })

  it('ignores rows and errors of a query after a newer one was started', async () => {
    const page = opened()
    page.doQuery()
    page.onPullDownRefresh()
    // By now `calls[2]` is the running one, so neither row 7 nor the error of `calls[1]` reaches
    // the page.
    await calls[0]!.answer({ datasource: rows(7), rowcount: 1 })
    await calls[1]!.fail()
    expect(page.loadingstatus).toBe('loading')
    expect(feedback.notice.text).toBe('')
    await calls[2]!.answer({ datasource: rows(1), rowcount: 1 })
    expect(ids(page)).toEqual([1])
  })

  it('is empty only if the server has sent no rows', async () => {
    const page = opened()
    expect(page.empty).toBe(false)
    await calls[0]!.answer({ datasource: [], rowcount: 0 })
    expect(page).toMatchObject({ empty: true, loadingstatus: 'noMore' })
    page.doQuery()
    expect(page.empty).toBe(false)
    // A reply without data is taken like one without rows.
    await calls[1]!.answer(undefined)
    expect(page.empty).toBe(true)
  })

  it('cancels its query when it closes', async () => {
    const page = opened()
    page.onUnload()
    expect(calls[0]!.signal!.aborted).toBe(true)
    await calls[0]!.fail()
    expect(feedback.notice.text).toBe('')
  })
})
