import { fixMoney, fixPrice, fixQty } from '@/core/formatter'
import type { BasePage, FieldMapping, Row } from './BasePage'

/** A range of days as "yyyy-MM-dd" texts. */
export interface DateRange { start: string, end: string }

/** A function, or the record whose begin and end fields take the days. */
export type RangeReceiver<Page> = ((this: Page, range: DateRange) => void) | Row

/** How a number is typed. */
export interface KeyboardOptions {
  label?: string
  /** Whose number it is, where a page has several of one label. */
  about?: string
  /** "int" allows no decimals, any other kind does; without a kind `precision` decides. */
  type?: string
  precision?: number
  /** An empty field is 0, else it is null. */
  notNull?: boolean
  min?: number
  max?: number
  /** Most characters, sign and point included. */
  maxlength?: number
  /**
   * Over the page instead of at its foot. What belongs to the field, in an element marked
   * `data-typing-area`, stays in sight below it.
   */
  dialog?: boolean
}

/** What stands once on a page and is opened with options. */
export interface Control {
  readonly showPicker: boolean
  show(options?: object): void
  hidden(): void
  delayHidden(): void
}

/** By the keyboard's type: what the screen shows of a typed figure is what the page takes. */
const precisions: Record<string, ((value: unknown) => number) | undefined> = { money: fixMoney, price: fixPrice, qty: fixQty }

/** The page's keyboard and date picker: each answers to what it was opened for last. */
export class PageControls<Page extends BasePage> {
  takeDateRange: (range: DateRange) => void = () => {}
  takeNumber: (typed: number | null) => void = () => {}

  constructor(private readonly page: Page) {}

  openDateRange(options: object, receiver: RangeReceiver<Page>, beginKey = 'begindate', endKey = 'enddate', after?: (this: Page, range: DateRange) => void) {
    const { page } = this
    if (typeof receiver === 'function') {
      this.takeDateRange = range => (receiver as (this: Page, range: DateRange) => void).call(page, range)
    }
    else {
      const current = recordOf(page, receiver)
      this.takeDateRange = (range) => {
        Object.assign(current()!, { [beginKey]: range.start, [endKey]: range.end })
        after?.call(page, range)
      }
    }
    page.control<Control>('pickerDateRange')?.show(options)
  }

  openKeyboard<T extends object>(options: KeyboardOptions, target: T, key: string, after?: (this: Page, value: number | null, old: unknown, target: T) => void) {
    const { page } = this
    const current = recordOf(page, target)
    const fix = precisions[options.type ?? '']
    this.takeNumber = (typed) => {
      const value = typed !== null && fix ? fix(typed) : typed
      const record = current()!
      const old: unknown = record[key]
      record[key] = value
      after?.call(page, value, old, record as T)
    }
    page.control<Control>('keyboard')?.show({ ...options, value: (target as Row)[key] })
  }
}

/** No choice empties the fields; several rows are joined by ",". */
export function fillMapped(target: Row, mapping: FieldMapping, result: unknown) {
  const none = result == null || ((Array.isArray(result) || typeof result === 'string') && result.length === 0)
  for (const [field, source] of Object.entries(mapping)) {
    if (none) target[field] = null
    else if (Array.isArray(result)) target[field] = result.map((row: Row) => row[source]).join(',')
    else target[field] = (result as Row)[source]
  }
}

/**
 * Pages replace whole records (a filter reset, a reply) while a picker is open over them. The choice
 * belongs to the record that it was asked for as long as the page holds that one in any field, then
 * to the one in its place.
 */
export function recordOf(page: BasePage, record: Row | undefined): () => Row | undefined {
  const fields = page as unknown as Row
  const fieldOf = () => Object.keys(page).find(key => fields[key] === record)
  const field = record && fieldOf()
  return () => field && !fieldOf() ? (fields[field] as Row | undefined) ?? record : record
}
