/** A value as a number to calculate with. A missing value, and a text that is no number, count as 0. */
export const numberOf = (value: unknown) => Number(value) || 0

export const sumOf = <T extends object>(rows: readonly T[], field: keyof T) => rows.reduce((sum, row) => sum + numberOf(row[field]), 0)

/** Moves the decimal point in the number's own digits: a multiplication would round. */
function shiftPoint(value: number, places: number): number {
  const [digits, exponent = 0] = String(value).split('e')
  return Number(`${digits}e${Number(exponent) + places}`)
}

function roundDigits(value: number, places: number): number {
  return Math.sign(value) * shiftPoint(Math.round(shiftPoint(Math.abs(value), places)), -places)
}

/**
 * For figures that are stored: rounds the exact value of the double, a half away from zero. The double
 * for 1.005 is a little less than that, so this gives 1.00.
 */
export function roundStored(value: number, places: number): number {
  const unit = 10 ** places
  const scaled = value * unit
  const whole = Math.round(scaled)
  // Long bills round thousands of figures, and this is quicker. Far from a half the multiplication's error is harmless.
  if (Math.abs(scaled) < 1e12 && Math.abs(scaled - whole) < 0.49) return whole / unit + 0
  // `toFixed` rounds by exactly this rule. Adding 0 turns -0 into 0.
  return Number(value.toFixed(places)) + 0
}

/**
 * For figures that are shown: rounds the digits that a person would write, so 1.005 gives 1.01. Rounding to ten
 * places before removes the error of sums and products (1.0049999999999999).
 */
export function roundShown(value: number, places: number): number {
  return roundDigits(roundDigits(value, 10), places) + 0
}

/** `one` minus `other`, without the error of binary arithmetic: 0.3 minus 0.1 is 0.2. */
export function difference(one: unknown, other: unknown): number {
  return roundDigits(numberOf(one) - numberOf(other), 10) + 0
}

/** 100 times the value, without the multiplication's own error. */
export function hundredfold(value: number): number {
  return shiftPoint(value, 2)
}
