import { markRaw, reactive } from 'vue'
import request from '@/services/request'
import type { Row } from './BasePage'

/** What to list, and which page of it in which order. */
export interface ListQuery {
  conditionparam: Row
  reportparam: Row
}

export interface ListReply<T = Row> {
  datasource?: T[]
  /** How many rows the query has on all pages together. */
  rowcount?: number
  /** Totals over all rows. */
  sumdatasource?: Row
}

/** Whose list it is: usually a page. */
export interface ListOwner<T> {
  /** The server's list method. */
  target: string
  datasource: T[]
  /** Sees each reply before its rows are shown; what it gives back is used. */
  dataHandler(reply: ListReply<T>, sent: ListQuery): ListReply<T>
  /** Runs once the rows of a reply are in the list. */
  onQueryResult(reply: ListReply<T>, sent: ListQuery): void
  showFailure(error: unknown): void
}

const PAGE_ROWS = 20

function copy<T>(record: T): T {
  return JSON.parse(JSON.stringify(record)) as T
}

/** Asks for one list, page by page and one page at a time. */
export class ListStore<T = Row> {
  /** The page named by `pagenumber` was never asked for, is under way, failed, or has come. */
  state: 'idle' | 'loading' | 'failed' | 'loaded' = 'idle'
  /** Without end until a reply names a total. */
  total = Infinity
  /** The owner's own two records, not copies: `pagenumber` there counts the pages. */
  params?: ListQuery
  /**
   * How the records stood when the list was started. That holds for all its pages: a search only
   * typed, or a chip only tapped, waits for its own query.
   */
  private question?: ListQuery
  private running?: AbortController
  /** `request.changes` when the list was started. */
  private asOf = 0

  constructor(private owner: ListOwner<T>) {
    return reactive(this) as this
  }

  get loading(): boolean {
    return this.state === 'loading'
  }

  /** The conditions that the rows answer, whatever the operator has chosen since. */
  get conditions(): Row {
    return this.question?.conditionparam ?? {}
  }

  get paging(): Row {
    return this.question?.reportparam ?? {}
  }

  /** The search that the rows answer. */
  get searched(): string {
    const { searchkey, keywords } = this.conditions
    return String(searchkey ?? keywords ?? '').trim()
  }

  /** Something was stored since the list was started, and may concern its rows. */
  get outdated(): boolean {
    return this.question !== undefined && this.asOf !== request.changes
  }

  /** A page that has not come counts as missing, even if it is the last one. */
  get hasMore(): boolean {
    if (!this.params) return true
    const pages = this.params.reportparam.pagenumber + (this.state === 'loaded' ? 1 : 0)
    return this.total > pages * (this.question?.reportparam.pagerow ?? PAGE_ROWS)
  }

  /** Starts from the first page and drops what is still under way. */
  reload(params = this.params) {
    this.cancel()
    if (!params) return
    this.params = params
    params.reportparam.pagenumber = 0
    this.question = copy(params)
    this.asOf = request.changes
    this.total = Infinity
    this.state = 'idle'
    void this.query()
  }

  /** Asks for the next page, or once more for one that failed. */
  loadMore() {
    if (!this.params || this.loading || !this.hasMore) return
    if (this.state === 'loaded') this.params.reportparam.pagenumber++
    void this.query()
  }

  /** Nobody waits for the page under way any more. */
  cancel() {
    this.running?.abort()
    this.running = undefined
    if (this.loading) this.state = 'idle'
  }

  /** As before the first query: nothing is asked for until the next `reload`. */
  reset() {
    this.cancel()
    this.params = this.question = undefined
    this.state = 'idle'
  }

  private async query() {
    const sent = copy(this.question!)
    sent.reportparam.pagenumber = this.params!.reportparam.pagenumber
    const call = this.running = markRaw(new AbortController())
    this.state = 'loading'
    let reply: ListReply<T>
    try {
      const { data } = await request.post<ListReply<T> | undefined>(this.owner.target, sent, { signal: call.signal })
      if (call !== this.running) return
      // Whatever the owner writes into a row that it has seen here must show.
      reply = this.owner.dataHandler(reactive(data ?? {}) as ListReply<T>, sent)
      this.take(reply, sent)
    }
    catch (error) {
      if (call !== this.running) return
      this.running = undefined
      this.state = 'failed'
      this.owner.showFailure(error)
      return
    }
    this.running = undefined
    this.state = 'loaded'
    this.owner.onQueryResult(reply, sent)
  }

  private take({ rowcount, datasource }: ListReply<T>, sent: ListQuery) {
    this.total = rowcount ?? this.total
    if (sent.reportparam.pagenumber === 0) this.owner.datasource = datasource ?? []
    else this.owner.datasource.push(...datasource ?? [])
  }
}
