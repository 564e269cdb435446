/** A figure to reckon with: what is absent or spells no number counts as 0. */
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
 * For what is stored: the decimal nearest to the exact value of the stored double, an exact half
 * away from zero. 1.005 is stored a little too low and gives 1.00.
 */
export function roundStored(value: number, places: number): number {
  const unit = 10 ** places
  const scaled = value * unit
  const whole = Math.round(scaled)
  // Away from a half the multiplication's error decides nothing. Long bills round by the thousand.
  if (Math.abs(scaled) < 1e12 && Math.abs(scaled - whole) < 0.49) return whole / unit + 0
  // `toFixed` is defined by just this rule; adding 0 takes the sign off a zero.
  return Number(value.toFixed(places)) + 0
}

/**
 * For what is shown: rounds the digits a person would write, so 1.005 gives 1.01. The ten places
 * before that take away what sums and products leave behind (1.0049999999999999).
 */
export function roundShown(value: number, places: number): number {
  return roundDigits(roundDigits(value, 10), places) + 0
}

/** One figure less another, without what binary arithmetic leaves behind: 0.3 less 0.1 is 0.2. */
export function difference(one: unknown, other: unknown): number {
  return roundDigits(numberOf(one) - numberOf(other), 10) + 0
}

/** 100 times the value, without the multiplication's own error. */
export function hundredfold(value: number): number {
  return shiftPoint(value, 2)
}
