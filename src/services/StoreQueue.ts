import { session } from './session'

/** Changes that are stored one after the other: what was made last holds. None goes out under a later sign-in than its own. */
export class StoreQueue {
  private last: Promise<unknown> = Promise.resolve()

  /** Ends once everything that waits by now is through. */
  get end(): Promise<unknown> {
    return this.last
  }

  /** `store` tells of its own failures. */
  add(store: () => Promise<unknown>): Promise<unknown> {
    const maker = session.value
    return this.last = this.last.then(() => session.value === maker ? store() : undefined)
  }
}
