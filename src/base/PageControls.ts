import { fixMoney, fixPrice, fixQty } from '@/core/formatter'
import type { BasePage, FieldMapping, Row } from './BasePage'

/** A range of days as "yyyy-MM-dd" texts. */
export interface DateRange { start: string, end: string }

/** A function, or the record whose begin and end fields take the days. */
export type RangeReceiver<Page> = ((this: Page, range: DateRange) => void) | Row

/** How the keyboard takes a number. */
export interface KeyboardOptions {
  label?: string
  /** What the number belongs to, such as a product: a page may have several numbers with the same label. */
  about?: string
  /** "int" allows no decimals, any other type does. Without a type `precision` decides. */
  type?: string
  precision?: number
  /** An empty entry becomes 0, as by default, or null if this is false. */
  notNull?: boolean
  min?: number
  max?: number
  /** The most characters that can be typed, sign and point included. */
  maxlength?: number
  /**
   * Opens the keyboard over the page instead of at its foot. The element marked `data-typing-area`
   * around the field stays visible below it.
   */
  dialog?: boolean
  /** A typed number counts as a change even if the field holds it already. */
  takesSame?: boolean
}

/** A control that a page has once and opens with options, such as its keyboard. */
export interface Control {
  readonly showPicker: boolean
  show(options?: object): void
  hidden(): void
  delayHidden(): void
}

/** How a typed number is rounded, by the keyboard's type: the page stores what the screen shows. */
const precisions: Record<string, ((value: unknown) => number) | undefined> = { money: fixMoney, price: fixPrice, qty: fixQty }

/** Writes a typed number or a picked range to where the keyboard or the date picker was last opened for. */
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
      const current = followRecord(page, receiver)
      this.takeDateRange = (range) => {
        Object.assign(current()!, { [beginKey]: range.start, [endKey]: range.end })
        after?.call(page, range)
      }
    }
    page.control<Control>('pickerDateRange')?.show(options)
  }

  openKeyboard<T extends object>(options: KeyboardOptions, target: T, key: string, after?: (this: Page, value: number | null, old: unknown, target: T) => void) {
    const { page } = this
    const current = followRecord(page, target)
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

/** Fills fields from the chosen row. The values of several rows are joined with ","; without a choice the fields become null. */
export function fillMapped(target: Row, mapping: FieldMapping, result: unknown) {
  const none = result == null || ((Array.isArray(result) || typeof result === 'string') && result.length === 0)
  for (const [field, source] of Object.entries(mapping)) {
    if (none) target[field] = null
    else if (Array.isArray(result)) target[field] = result.map((row: Row) => row[source]).join(',')
    else target[field] = (result as Row)[source]
  }
}

/**
 * Returns a function that finds the record into which a choice belongs. While a picker is open, the page
 * may replace the record (a filter reset, a reply). As long as any field of the page still holds the old
 * record the choice belongs to that one, afterwards to the new record in its field.
 */
export function followRecord(page: BasePage, record: Row | undefined): () => Row | undefined {
  const fields = page as unknown as Row
  const fieldOf = () => Object.keys(page).find(key => fields[key] === record)
  const field = record && fieldOf()
  return () => field && !fieldOf() ? (fields[field] as Row | undefined) ?? record : record
}
