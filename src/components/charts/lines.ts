/** A place in the plot, in hundredths of its width and height, from the upper left. */
export interface Point { x: number, y: number }

const INTERVALS = 5

/** The round figures beside a plot, from the lowest: they reach around all figures, and 0. */
export function scaleFor(figures: readonly number[]): number[] {
  const [least, most] = [Math.min(0, ...figures), Math.max(0, ...figures)]
  const wanted = (most - least) / INTERVALS || 1
  const power = 10 ** Math.floor(Math.log10(wanted))
  const step = Math.max(1, [1, 2, 5, 10].find(factor => factor * power >= wanted)! * power)
  const [first, last] = [Math.floor(least / step), Math.max(1, Math.ceil(most / step))]
  return Array.from({ length: last - first + 1 }, (_, at) => (first + at) * step)
}

/** How steeply a bent line passes each point: flat at its peaks, so that it never leaves its figures. */
function slopesOf(points: readonly Point[]): number[] {
  const between = points.slice(1).map(({ x, y }, at) => (y - points[at]!.y) / (x - points[at]!.x))
  return points.map((_, at) => {
    const before = between[at - 1] ?? between[at] ?? 0
    const after = between[at] ?? before
    if (before * after <= 0) return 0
    return Math.sign(before) * Math.min(2 * Math.abs(before), 2 * Math.abs(after), Math.abs(before + after) / 2)
  })
}

/** The line through the points, as SVG draws it. */
export function pathThrough(points: readonly Point[], smooth = false): string {
  const slopes = smooth ? slopesOf(points) : []
  return points.map(({ x, y }, at) => {
    const last = points[at - 1]
    if (!last) return `M${x} ${y}`
    if (!smooth) return `L${x} ${y}`
    const third = (x - last.x) / 3
    return `C${last.x + third} ${last.y + slopes[at - 1]! * third} ${x - third} ${y - slopes[at]! * third} ${x} ${y}`
  }).join('')
}

/** Size of a phone's plot and of the figures in it, in rem. */
const [WIDTH, HEIGHT, DIGIT, LINE] = [6, 3.8, .15, .3]

/** Which of the texts at the points cover none of the others: the latest of them first. */
export function fittingTexts(points: readonly Point[], texts: readonly string[]): number[] {
  const shown: { at: number, from: number, to: number, y: number }[] = []
  for (let at = points.length - 1; at >= 0; at--) {
    const length = texts[at]!.length * DIGIT
    // They lean towards the middle of the plot.
    const from = points[at]!.x / 100 * (WIDTH - length)
    const place = { at, from, to: from + length, y: points[at]!.y / 100 * HEIGHT }
    if (shown.every(({ from, to, y }) => place.to < from || place.from > to || Math.abs(place.y - y) > LINE)) shown.push(place)
  }
  return shown.map(({ at }) => at)
}
