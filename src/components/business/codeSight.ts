/** A code has gone after so long without it, if there were enough pictures meanwhile to have seen it. */
const GONE_MS = 700
const GONE_PICTURES = 5

/** Tells a code that comes into sight from one that is held there, and from a slip in reading. */
export class CodeSight {
  private held = ''
  private seen = 0
  private missed = 0
  private last?: string

  /** Looks again from that moment on. What was held and still is has been counted. */
  resume(now: number) {
    Object.assign(this, { seen: now, missed: 0 })
  }

  /** Takes what was read in the next picture, if anything; true when goods are to be counted. */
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
