/**
 * A code has left the camera's view when it wasn't read for GONE_MS milliseconds and in more than GONE_PICTURES
 * pictures. A slow phone takes few pictures: time alone would prove nothing.
 */
const GONE_MS = 700
const GONE_PICTURES = 5

/** Decides when a barcode before the camera counts as a new scan: not while the same product is held there, and not when a code was misread. */
export class CodeSight {
  private held = ''
  private seen = 0
  private missed = 0
  private last?: string

  /** Reading starts again at this time. A product that is still held before the camera doesn't count again. */
  resume(now: number) {
    Object.assign(this, { seen: now, missed: 0 })
  }

  /** Takes the code read in the next picture, if there was one. True if it counts as a new scan. */
  enters(code: string | undefined, now: number): boolean {
    this.missed++
    if (!code) return false
    const gone = this.missed > GONE_PICTURES && now - this.seen > GONE_MS
    const held = code === this.held && !gone
    // A blurred code may be read as another one, but hardly twice as the same.
    const sure = code === this.last
    this.last = code
    if (!held && !sure) return false
    Object.assign(this, { held: code, seen: now, missed: 0 })
    return !held
  }
}
