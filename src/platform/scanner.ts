import { findPlugin, provideWebPlugin } from './plugins'

type CodeReader = (code: string) => void

export interface ScanPlugin {
  initScan(options: object, callback: CodeReader): void
  /** Connects a Bluetooth scanner. On the web it is paired in the system and types like a keyboard. */
  connect?(device: unknown, callback: (result: unknown) => void): void
  close(none: '', callback: (result: unknown) => void): void
}

/** The last reader gets the codes. */
const readers: CodeReader[] = []

/** The longest time between two keys of a scanner, in milliseconds. */
const MAX_GAP = 100
/** People type short figures and words fast, or roll their fingers over a few keys: only a scanner takes less than this per key on average. */
const SCANNER_GAP = 50
const MIN_LENGTH = 3
/** Outside of text fields nobody types this much without a pause, so that slower scanners are recognised, too. */
const SURE_LENGTH = 5
/** The same where somebody has begun to type a code by hand, and may type its last group of digits in one go. */
const SURE_LENGTH_AFTER_TYPING = 8

const textField = 'input:not([readonly]), textarea:not([readonly])'

/** In a browser a handheld terminal types what it scans, and ends it with Enter. */
class KeyboardScanner implements ScanPlugin {
  private callback?: CodeReader
  private typed = ''
  private firstKey = 0
  private lastKey = 0
  /** Puts back the text that the field had before the first key. */
  private putBack?: () => void
  /** The field that got the first key. */
  private field: HTMLInputElement | null = null
  /** Other keys went into the same field before the first key, and no Enter has ended them. */
  private afterTyping = false

  /** Fields that ask for codes get them on every page, also while the scanner is switched off. */
  constructor() {
    document.addEventListener('keydown', this.onKey, true)
  }

  initScan(_options: object, callback: CodeReader) {
    this.callback = callback
  }

  close(_none: '', callback: (result: unknown) => void) {
    this.callback = undefined
    callback(true)
  }

  private readonly onKey = (event: KeyboardEvent) => {
    const field = event.target instanceof Element ? event.target.closest<HTMLInputElement>(textField) : null
    const takesCodes = field !== null && 'takesCodes' in field.dataset
    // A code stays in any other field if no page listens for codes.
    if (!takesCodes && (!this.callback || field && !readers.length)) return
    if (event.key !== 'Enter' && event.key.length !== 1) return
    const fast = event.timeStamp - this.lastKey <= MAX_GAP
    this.lastKey = event.timeStamp
    // A code begins after a pause or an Enter. A key that is held down belongs to a person, who draws a line of dashes for instance.
    if (!fast || event.repeat || !this.typed) {
      this.afterTyping = this.typed !== '' && field === this.field
      this.field = field
      this.typed = ''
      this.firstKey = event.timeStamp
      this.putBack = field ? keepText(field) : undefined
    }
    if (event.key !== 'Enter') {
      // A blank in a code would press the button that was tapped last.
      if (fast && !field) event.preventDefault()
      this.typed += event.key
      return
    }
    const code = this.typed
    this.typed = ''
    const quick = event.timeStamp - this.firstKey <= (code.length - 1) * SCANNER_GAP
    const sure = code.length >= (field && this.afterTyping ? SURE_LENGTH_AFTER_TYPING : SURE_LENGTH)
    const scanned = code.length >= MIN_LENGTH && (quick || sure && (!field || takesCodes))
    if (takesCodes) {
      // Joined to the code that stood in the field, neither of them would find its product.
      if (scanned) setText(field, code)
      return
    }
    // The Enter would press that button, too, or begin a new line in a remark. Some scanners type two of them.
    if (scanned || fast && (!code || quick && !field)) event.preventDefault()
    if (!scanned) return
    if (!field) return this.callback?.(code)
    this.putBack?.()
    // The page may put the code into this same field, which has to be drawn with its old text before.
    queueMicrotask(() => this.callback?.(code))
  }
}

function keepText(field: HTMLInputElement): () => void {
  const { value } = field
  return () => setText(field, value)
}

function setText(field: HTMLInputElement, text: string) {
  field.value = text
  field.dispatchEvent(new Event('input', { bubbles: true }))
}

provideWebPlugin('scan', new KeyboardScanner())

let started = false

/** Gives every scanned code to `reader` until the returned function is called. */
export function readCodes(reader: CodeReader): () => void {
  const mine: CodeReader = code => reader(code)
  readers.push(mine)
  if (!started) {
    const plugin = findPlugin<ScanPlugin>('scan')
    plugin?.initScan({}, code => readers.at(-1)?.(code))
    started = plugin !== undefined
  }
  return () => {
    const index = readers.indexOf(mine)
    if (index >= 0) readers.splice(index, 1)
  }
}

/** Switches the scanner off, unless another page still reads from it. */
export function closeScanner(callback: (result: unknown) => void) {
  if (readers.length) return
  started = false
  findPlugin<ScanPlugin>('scan')?.close('', callback)
}
