const LIMIT = 1e12
const digits = '零壹贰叁肆伍陆柒捌玖'
const units = '仟佰拾亿仟佰拾万仟佰拾元角分'

/**
 * An amount in capital numerals, which nobody can change by hand. Decimals after the second are cut off. A value that
 * is no number stays as it is.
 */
export function amountLtoU(amount: unknown): string {
  const value = Number(amount)
  if (Number.isNaN(value)) return String(amount)
  const size = Math.abs(value)
  if (size >= LIMIT) return String(size)

  // Only fractions far below a cent are written with an exponent.
  const [whole = '', decimals = ''] = String(size).includes('e') ? ['0'] : String(size).split('.')
  const figures = whole + `${decimals}00`.slice(0, 2)
  const text = [...figures].map((figure, at) => digits[Number(figure)]! + units[units.length - figures.length + at]!).join('')
  return (value < 0 ? '(负)' : '') + text
    .replace(/零角零分$/, '整')
    .replace(/零[仟佰拾]/g, '零')
    .replace(/零+/g, '零')
    .replace(/零(?=[亿万])/g, '')
    .replace(/零+元/, '元')
    .replace(/亿零{0,3}万/, '亿')
    .replace(/^元/, '零元')
}
