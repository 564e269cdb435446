import { shallowRef } from 'vue'

const MAX_AGE = 600_000

/**
 * A record of the server that the app reads all the time. A read gives the held value at once. If that is old, a new
 * one is fetched in the background, and pages that show the record are drawn again.
 */
export class Refreshed<T extends object> {
  private readonly held = shallowRef<T>()
  private loadTime = 0
  /** Counts the calls of `reload` and `set`: an answer is dropped if another call has come since. */
  private version = 0

  constructor(private readonly load: () => Promise<T | undefined>) {}

  get(force = false): T | undefined {
    // A load that fails is not repeated by the next read, which may come with the next redraw.
    if (force || Date.now() - this.loadTime > MAX_AGE) void this.reload()
    return this.held.value
  }

  set(value: T | undefined) {
    this.loadTime = Date.now()
    this.version++
    this.held.value = value
  }

  /** Makes the next read fetch the record again. */
  expire() {
    this.loadTime = 0
  }

  private async reload() {
    this.loadTime = Date.now()
    const version = ++this.version
    const value = await this.load().catch(() => undefined)
    if (value && version === this.version) this.held.value = value
  }
}
