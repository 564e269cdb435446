import { shallowRef } from 'vue'

const MAX_AGE = 600_000

/**
 * A record that the server keeps and this app reads all the time. A read gives at once what is
 * held; when that is old, its successor is fetched behind it and redraws whoever shows it.
 */
export class Refreshed<T extends object> {
  private readonly held = shallowRef<T>()
  private loadTime = 0
  /** Counts loads and settings: an answer that something newer has overtaken is not kept. */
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

  /** Has the next read fetch it anew. */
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
