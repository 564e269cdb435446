import { session } from './session'

/**
 * Stores changes one after the other, so that the last one holds. A change that still waits when the operator signs
 * out is dropped: the next operator must not store it.
 */
export class StoreQueue {
  private last: Promise<unknown> = Promise.resolve()

  /** Resolves when all changes that wait by now are stored. */
  get end(): Promise<unknown> {
    return this.last
  }

  /** `store` tells the operator of its failures, and never rejects: that would stop the queue. */
  add(store: () => Promise<unknown>): Promise<unknown> {
    const sender = session.value
    return this.last = this.last.then(() => session.value === sender ? store() : undefined)
  }
}
