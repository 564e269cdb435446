import type { KeyboardOptions } from '@/base/PageControls'
import { formatChineseToNumber } from '@/core/formatter'

export interface NumberOptions extends KeyboardOptions {
  /** The value that the field has now. */
  value?: number | string | null
}

const parseNumber = (text: unknown) => parseFloat(String(text)) || 0

/** The number that is being typed, from opening the keyboard to "完成". */
export class NumberEntry {
  text = ''
  readonly label: string
  readonly about?: string
  /** The result where nothing is left in the input. */
  private readonly empty: 0 | null
  private readonly before: unknown
  /** The result while nothing is typed: at first the field's own value, after the first key `empty`. */
  private untyped: unknown
  private remembered = { text: '', untyped: undefined as unknown }

  constructor(private readonly options: NumberOptions = {}) {
    this.label = options.label ?? ''
    this.about = options.about
    this.empty = options.notNull ?? true ? 0 : null
    this.before = this.untyped = 'value' in options ? options.value : 0
    this.remember()
  }

  /** Remembers the number as it stands: the next digits may be those of a barcode. */
  remember() {
    this.remembered = { text: this.text, untyped: this.untyped }
  }

  /** The typed digits were a barcode: puts back the number that stood here before. */
  restore() {
    Object.assign(this, this.remembered)
  }

  /** Shown greyed in an empty input. */
  get placeholder(): string {
    return String(this.untyped ?? '')
  }

  get result(): number | null {
    return parseNumber(this.text || this.untyped) || this.empty
  }

  /** Something is typed, or "完成" would change the field. */
  get begun(): boolean {
    return Boolean(this.text) || this.changed
  }

  /** A field without a value is changed only by typing: nobody has said that it is 0. */
  get changed(): boolean {
    if (this.text && this.options.takesSame) return true
    return this.before === undefined ? Boolean(this.text) : this.result !== this.before
  }

  /** Adds a digit, the point or the sign. If the number may not have it, returns the message for the operator. */
  type(key: string): string | undefined {
    const { maxlength = 16, type, precision = 2, min = 0, max = 999_999_999 } = this.options
    if (this.text.length >= maxlength) return
    const decimals = this.text.split('.')[1]
    let next = this.text + key
    if (key === '-') {
      next = this.text.startsWith('-') ? this.text.slice(1) : `-${this.text}`
    }
    else if (key === '.') {
      const allowed = type ? type !== 'int' : precision > 0
      if (!allowed || !this.text || decimals !== undefined) return
    }
    else if (decimals !== undefined && decimals.length >= precision) {
      return `小数位数不能大于${precision}`
    }
    if (parseNumber(next) > max) return `${this.label}必须小于等于${max}`
    if (parseNumber(next) < min) return `${this.label}必须大于等于${min}`
    this.text = next
    this.untyped = this.empty
  }

  /** Removes the last character. If nothing is typed yet, that is the last one of the field's own value. */
  erase() {
    const text = this.text || (parseNumber(this.untyped) ? this.placeholder : '')
    this.clear()
    this.text = text.slice(0, -1)
  }

  clear() {
    this.text = ''
    this.untyped = this.empty
  }

  hear(speech: string) {
    const number = formatChineseToNumber(speech)
    if (number !== undefined) this.text = String(number)
  }
}
