import { config } from './config'
import { hundredfold, roundShown, roundStored } from './decimals'
import type { ErpCfg } from './records'

type PrecisionKey = 'QtyPrecision' | 'PricePrecision' | 'MoneyPrecision'

const MAX_PLACES = 10

/** Two places until the configuration is loaded: with none, cents would be rounded away. */
function placesOf(key: PrecisionKey): number {
  const value: unknown = config.getErpCfg()[key]
  // The service may send the figure as a text. Only texts are parsed, as a long bill rounds thousands of sums.
  const places = typeof value === 'number' ? Math.trunc(value) : parseInt(String(value))
  return places >= 0 && places <= MAX_PLACES ? places : 2
}

/** Null and an empty text count as 0. Anything else that is no finite number gives NaN. */
function readNumber(value: unknown): number {
  const number = typeof value === 'string' || value === null ? Number(value) : value
  return typeof number === 'number' && Number.isFinite(number) ? number : NaN
}

function fix(value: unknown, places: number): number {
  return roundStored(readNumber(value) || 0, places)
}

/** What the service sends in place of a figure that the operator may not see. */
export const MASK = '**'

function show(value: unknown, key: PrecisionKey, allPlaces?: ErpCfg['ForceMoney']): string {
  if (value === MASK) return MASK
  const number = readNumber(value)
  if (Number.isNaN(number)) return '0'
  const places = placesOf(key)
  const text = roundShown(number, places).toFixed(places)
  return allPlaces || !text.includes('.') ? text : text.replace(/\.?0+$/, '')
}

// For figures that are stored or calculated with

export const fixQty = (value: unknown) => fix(value, placesOf('QtyPrecision'))
export const fixPrice = (value: unknown) => fix(value, placesOf('PricePrecision'))
export const fixMoney = (value: unknown) => fix(value, placesOf('MoneyPrecision'))
export const fixDiscount = (value: unknown) => fix(value, 2)

/** Gives one of these functions for rounding many figures: it looks up the company's precision only once. */
export function rounding(key: PrecisionKey): typeof fixMoney {
  const places = placesOf(key)
  return value => fix(value, places)
}

// For figures that are shown

export const GetQty = (value: unknown) => show(value, 'QtyPrecision')
export const GetPrice = (value: unknown) => show(value, 'PricePrecision', config.getErpCfg().ForceDecimal)
export const GetMoney = (value: unknown) => show(value, 'MoneyPrecision', config.getErpCfg().ForceMoney)
/** Money with its sign: "￥12.50". */
export const yuan = (value: unknown) => `￥${GetMoney(value)}`
/** Money that came in or went out: "+￥12.50", "-￥3.00". */
export const signedYuan = (value: number) => value < 0 ? `-${yuan(-value)}` : `+${yuan(value)}`

/** 0.5 as "50.00%". A value that is no number stays as it is. */
export function percent<T>(value: T, places = 2): T | string {
  const number = readNumber(value)
  return Number.isNaN(number) ? value : `${roundShown(hundredfold(number), places).toFixed(places)}%`
}

/** Reads "yyyy-MM-dd", with "/" too and with or without a time, as a local date in every browser and time zone. */
function dateOf(value: unknown): Date | undefined {
  if (value instanceof Date) return Number.isNaN(value.getTime()) ? undefined : value
  if (typeof value !== 'string') return undefined
  const parts = /^\s*(\d{4})[-/](\d{1,2})[-/](\d{1,2})(?:[ T]+(\d{1,2}):(\d{1,2})(?::(\d{1,2})(?:\.(\d{1,3})\d*)?)?)?\s*$/.exec(value)
  if (!parts) return undefined
  const [year = 0, month = 0, day = 0, hour = 0, minute = 0, second = 0] = parts.slice(1, 7).map(part => Number(part ?? 0))
  const date = new Date(2000, month - 1, day, hour, minute, second, Number((parts[7] ?? '').padEnd(3, '0')))
  date.setFullYear(year, month - 1, day)
  return date.getMonth() === month - 1 && date.getDate() === day ? date : undefined
}

/**
 * Writes a date by a pattern of y (year), M, d, h (0 to 23), m, s, q (quarter) and S (milliseconds).
 * Only the first run of each letter is replaced. A value that is no date gives an empty text.
 */
export function date(value: unknown, pattern: string): string {
  const moment = dateOf(value)
  if (!moment) return ''
  const tokens: [RegExp, number][] = [
    [/M+/, moment.getMonth() + 1],
    [/d+/, moment.getDate()],
    [/h+/, moment.getHours()],
    [/m+/, moment.getMinutes()],
    [/s+/, moment.getSeconds()],
    [/q+/, Math.floor(moment.getMonth() / 3) + 1],
    [/S+/, moment.getMilliseconds()],
  ]
  const year = String(moment.getFullYear()).padStart(4, '0')
  return tokens.reduce(
    (text, [token, part]) => text.replace(token, run => run.length === 1 ? String(part) : String(part).padStart(2, '0').slice(-2)),
    pattern.replace(/y{1,4}/i, run => year.slice(-run.length)),
  )
}

export function escapeRegExp(text: string): string {
  return text.replace(/[.*+?^=!:${}()|[\]/\\]/g, '\\$&')
}

const digits = new Map([...'零一二三四五六七八九'].map((char, value) => [char, value]))
;[...'壹贰叁肆伍陆柒捌玖'].forEach((char, index) => digits.set(char, index + 1))

const units = new Map([['十', 10], ['拾', 10], ['百', 100], ['千', 1000], ['仟', 1000], ['万', 1e4], ['亿', 1e8]])

/** The number in a spoken text: the first one in digits, else a text that is one Chinese numeral. */
export function formatChineseToNumber(text: string): number | undefined {
  const run = /\d+(?:\.\d+)?/.exec(text)
  if (run) return Number(run[0])

  const chars = [...text]
  if (!chars.length || !chars.every(char => digits.has(char) || units.has(char))) return undefined
  // 十五 is short for 一十五.
  let digit = units.get(chars[0]!) === 10 ? 1 : 0
  let section = 0
  let total = 0
  for (const char of chars) {
    const unit = units.get(char)
    if (unit === undefined) {
      digit = digits.get(char)!
      continue
    }
    if (unit < 1e4) {
      section += digit * unit
    }
    else {
      total += (section + digit) * unit
      section = 0
    }
    digit = 0
  }
  return total + section + digit
}
