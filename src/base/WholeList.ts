import { reactive } from 'vue'
import { type ApiReply, isApiResult } from '@/services/ApiResult'
import { showFailure } from '@/services/failure'
import { Request } from '@/services/request'

interface Answer<T> {
  datasource?: T[]
  /** How many rows there are, if the server doesn't send all of them. */
  rowcount?: number
  sumdatasource?: Record<string, unknown>
}
type Reply<T> = Promise<ApiReply<Answer<T> | undefined>>

/**
 * Rows that the server sends all at once. `x-whole-list` draws them, `x-picker` offers them. When they are
 * loaded again, the old rows stay until the new ones are there, and also if that fails.
 */
export class WholeList<T extends object> {
  rows: T[] = []
  rowCount = 0
  /** Totals over all rows, if the server sends them. */
  summary: Record<string, unknown> = {}
  state: 'idle' | 'loading' | 'failed' | 'loaded' = 'idle'
  private asked = 0
  /** `Request.changes` when the rows were requested. */
  private asOf = 0

  constructor(private readonly fetch: () => Reply<T>) {
    return reactive(this) as this
  }

  /** Something was stored since the rows were requested, and may concern them. */
  get outdated(): boolean {
    return this.state !== 'idle' && this.asOf !== Request.changes
  }

  /** Removes the rows before others are requested. A late answer with the old ones is ignored. */
  clear() {
    this.asked++
    Object.assign(this, { rows: [], rowCount: 0, summary: {}, state: 'idle' })
  }

  /** Loads the rows. If it is called several times, only the latest answer counts. */
  async load(): Promise<void> {
    const question = ++this.asked
    this.asOf = Request.changes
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
