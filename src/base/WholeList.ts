import { reactive } from 'vue'
import { type ApiReply, isApiResult } from '@/services/ApiResult'
import { showFailure } from '@/services/failure'
import request from '@/services/request'

interface Answer<T> {
  datasource?: T[]
  /** How many rows there are, where not all of them come. */
  rowcount?: number
  sumdatasource?: Record<string, unknown>
}
type Reply<T> = Promise<ApiReply<Answer<T> | undefined>>

/**
 * Rows that the server gives all at once. `x-whole-list` draws them, `x-picker` offers them. Asked for
 * again they stay until their successors are here, and also where those don't come.
 */
export class WholeList<T extends object> {
  rows: T[] = []
  rowCount = 0
  /** Totals over all rows, where the server sums them up. */
  summary: Record<string, unknown> = {}
  state: 'idle' | 'loading' | 'failed' | 'loaded' = 'idle'
  private asked = 0
  /** `request.changes` when the rows were asked for. */
  private asOf = 0

  constructor(private readonly fetch: () => Reply<T>) {
    return reactive(this) as this
  }

  /** Something was stored since the rows were asked for, and may concern them. */
  get outdated(): boolean {
    return this.state !== 'idle' && this.asOf !== request.changes
  }

  /** Before another question: what answers the one before goes at once, and never comes back. */
  clear() {
    this.asked++
    Object.assign(this, { rows: [], rowCount: 0, summary: {}, state: 'idle' })
  }

  /** Of several calls only the latest counts. */
  async load(): Promise<void> {
    const question = ++this.asked
    this.asOf = request.changes
    if (this.state !== 'loaded') this.state = 'loading'
    try {
      const { data } = await this.fetch()
      if (question !== this.asked) return
      this.rows = data?.datasource ?? []
      this.rowCount = data?.rowcount ?? this.rows.length
      this.summary = data?.sumdatasource ?? {}
      this.state = 'loaded'
    }
    catch (error) {
      if (!isApiResult(error)) throw error
      if (question !== this.asked) return
      if (this.state === 'loaded') showFailure(error)
      else this.state = 'failed'
    }
  }
}
