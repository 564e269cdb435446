import { findPlugin, provideWebPlugin } from './plugins'

type CodeReader = (code: string) => void

export interface ScanPlugin {
  initScan(options: object, callback: CodeReader): void
  /** Connects a Bluetooth scanner. On the web it is paired in the system and types like a keyboard. */
  connect?(device: unknown, callback: (result: unknown) => void): void
  close(none: '', callback: (result: unknown) => void): void
}

/** No two keys of a scanner lie further apart, and hardly a person types this fast. */
const MAX_GAP = 100
const MIN_LENGTH = 3

const textField = 'input:not([readonly]), textarea:not([readonly]), select, [contenteditable]'

/** In a browser a handheld terminal types what it scans, and ends it with Enter. */
class KeyboardScanner implements ScanPlugin {
  private callback?: CodeReader
  private typed = ''
  private lastKey = 0

  initScan(_options: object, callback: CodeReader) {
    this.callback = callback
    document.addEventListener('keydown', this.onKey, true)
  }

  close(_none: '', callback: (result: unknown) => void) {
    document.removeEventListener('keydown', this.onKey, true)
    callback(true)
  }

  private readonly onKey = (event: KeyboardEvent) => {
    const fast = event.timeStamp - this.lastKey <= MAX_GAP
    if (!fast) this.typed = ''
    // What is typed into a field belongs to the field.
    if (event.target instanceof Element && event.target.closest(textField)) return
    if (event.key !== 'Enter' && event.key.length !== 1) return
    this.lastKey = event.timeStamp
    // A blank within a code, or one of the Enters that end it, would press the button that was tapped last.
    if (fast) event.preventDefault()
    if (event.key !== 'Enter') {
      this.typed += event.key
      return
    }
    const code = this.typed
    this.typed = ''
    if (code.length >= MIN_LENGTH) this.callback?.(code)
  }
}

provideWebPlugin('scan', new KeyboardScanner())

/** Whoever began to listen last gets the codes, until it ends. */
const readers: CodeReader[] = []
let started = false

/** Hands every scanned code over until the returned function is called. */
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
