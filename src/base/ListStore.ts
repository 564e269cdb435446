import { markRaw, reactive } from 'vue'
import { Request } from '@/services/request'
import type { Row } from './BasePage'

/** The conditions of a list, and which page of it to send in which order. */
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

/** The owner of a list, usually a page. */
export interface ListOwner<T> {
  /** The server's list method. */
  target: string
  datasource: T[]
  /** Gets each reply before its rows are shown, and returns the reply to show. */
  dataHandler(reply: ListReply<T>, sent: ListQuery): ListReply<T>
  /** Runs once the rows of a reply are in the list. */
  onQueryResult(reply: ListReply<T>, sent: ListQuery): void
  showFailure(error: unknown): void
}

const PAGE_ROWS = 20

function copy<T>(record: T): T {
  return JSON.parse(JSON.stringify(record)) as T
}

/** Loads a list page by page, one page at a time. */
export class ListStore<T = Row> {
  /** The state of the page that `pagenumber` names. */
  state: 'idle' | 'loading' | 'failed' | 'loaded' = 'idle'
  /** The number of all rows: infinite until a reply tells it. */
  total = Infinity
  /** The owner's own two records, not copies. Their `pagenumber` is counted up here. */
  params?: ListQuery
  /**
   * A copy of the records from the start of the list, which holds for all its pages: a search text
   * typed since then only counts with the next query.
   */
  private question?: ListQuery
  private running?: AbortController
  /** `Request.changes` when the list was started. */
  private asOf = 0

  constructor(private owner: ListOwner<T>) {
    return reactive(this) as this
  }

  get loading(): boolean {
    return this.state === 'loading'
  }

  /** The conditions of the rows shown, whatever the operator has chosen since. */
  get conditions(): Row {
    return this.question?.conditionparam ?? {}
  }

  get paging(): Row {
    return this.question?.reportparam ?? {}
  }

  /** The search text of the rows shown. */
  get searched(): string {
    const { searchkey, keywords } = this.conditions
    return String(searchkey ?? keywords ?? '').trim()
  }

  /** Something was stored since the list was started, and may concern its rows. */
  get outdated(): boolean {
    return this.question !== undefined && this.asOf !== Request.changes
  }

  /** A page that isn't loaded counts as more rows, even if it is the last one. */
  get hasMore(): boolean {
    if (!this.params) return true
    const pages = this.params.reportparam.pagenumber + (this.state === 'loaded' ? 1 : 0)
    return this.total > pages * (this.question?.reportparam.pagerow ?? PAGE_ROWS)
  }

  /** Starts again from the first page, and cancels a request that is still running. */
  reload(params = this.params) {
    this.cancel()
    if (!params) return
    this.params = params
    params.reportparam.pagenumber = 0
    this.question = copy(params)
    this.asOf = Request.changes
    this.total = Infinity
    this.state = 'idle'
    void this.query()
  }

  /** Loads the next page, or tries again if the last one failed. */
  loadMore() {
    if (!this.params || this.loading || !this.hasMore) return
    if (this.state === 'loaded') this.params.reportparam.pagenumber++
    void this.query()
  }

  cancel() {
    this.running?.abort()
    this.running = undefined
    if (this.loading) this.state = 'idle'
  }

  /** Goes back to the state before the first query. */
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
      const { data } = await Request.post<ListReply<T> | undefined>(this.owner.target, sent, { signal: call.signal })
      if (call !== this.running) return
      // The owner gets reactive rows, so that the screen shows what it writes into them later.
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
