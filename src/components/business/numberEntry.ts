import type { KeyboardOptions } from '@/base/PageControls'
import { formatChineseToNumber } from '@/core/formatter'

export interface NumberOptions extends KeyboardOptions {
  /** What the field holds. */
  value?: number | string | null
}

const numberOf = (text: unknown) => parseFloat(String(text)) || 0

/** One number being typed, from opening the keyboard to "完成". */
export class NumberEntry {
  text = ''
  readonly label: string
  readonly about?: string
  private readonly empty: 0 | null
  private readonly before: unknown
  /** What the field has while nothing is typed. */
  private current: unknown
  private marked = { text: '', current: undefined as unknown }

  constructor(private readonly options: NumberOptions = {}) {
    this.label = options.label ?? ''
    this.about = options.about
    this.empty = options.notNull ?? true ? 0 : null
    this.before = this.current = 'value' in options ? options.value : 0
    this.mark()
  }

  /** What is typed from here on may turn out to be a barcode. */
  mark() {
    this.marked = { text: this.text, current: this.current }
  }

  /** It was one. */
  restore() {
    Object.assign(this, this.marked)
  }

  /** Shown greyed in an empty input. */
  get placeholder(): string {
    return String(this.current ?? '')
  }

  get result(): number | null {
    return numberOf(this.text || this.current) || this.empty
  }

  /** The operator is in the middle of it. */
  get begun(): boolean {
    return Boolean(this.text) || this.changed
  }

  get changed(): boolean {
    return this.result !== this.before
  }

  /** Takes a digit, the point or the sign; gives the reason where it refuses one. */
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
    if (numberOf(next) > max) return `${this.label}必须小于等于${max}`
    if (numberOf(next) < min) return `${this.label}必须大于等于${min}`
    this.text = next
    this.current = this.empty
  }

  /** On an untouched keyboard this begins to edit the field's own value. */
  erase() {
    const text = this.text || (numberOf(this.current) ? this.placeholder : '')
    this.clear()
    this.text = text.slice(0, -1)
  }

  clear() {
    this.text = ''
    this.current = this.empty
  }

  hear(speech: string) {
    const number = formatChineseToNumber(speech)
    if (number !== undefined) this.text = String(number)
  }
}
