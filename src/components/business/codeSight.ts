/** As many pictures without a code mean that it has gone. */
const GONE = 15

/** Tells a code that comes into sight from one that is held there, and from a slip in reading. */
export class CodeSight {
  private held = ''
  private last?: string
  private missed = 0

  /** Takes what was read in the next picture; true when goods are to be counted. */
  enters(code: string | undefined): boolean {
    if (++this.missed > GONE) this.held = ''
    if (!code) return false
    // A blurred code may be read as another one, but hardly twice as the same.
    const sure = code === this.last
    this.last = code
    if (code === this.held) this.missed = 0
    if (!sure || code === this.held) return false
    this.held = code
    this.missed = 0
    return true
  }
}
