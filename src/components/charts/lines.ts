/** A point in the plot, in percent of its width and height from the upper left corner. */
export interface Point { x: number, y: number }

const INTERVALS = 5

/** The round figures on the axis beside a plot, the lowest first. Between them lie all figures, and 0. */
export function scaleFor(figures: readonly number[]): number[] {
  const [least, most] = [Math.min(0, ...figures), Math.max(0, ...figures)]
  const wanted = (most - least) / INTERVALS || 1
  const power = 10 ** Math.floor(Math.log10(wanted))
  const step = Math.max(1, [1, 2, 5, 10].find(factor => factor * power >= wanted)! * power)
  const [first, last] = [Math.floor(least / step), Math.max(1, Math.ceil(most / step))]
  return Array.from({ length: last - first + 1 }, (_, at) => (first + at) * step)
}

/** The slope of a curved line at each point. At peaks and valleys it is 0, so that the line never runs above or below its figures. */
function slopesOf(points: readonly Point[]): number[] {
  const between = points.slice(1).map(({ x, y }, at) => (y - points[at]!.y) / (x - points[at]!.x))
  return points.map((_, at) => {
    const before = between[at - 1] ?? between[at] ?? 0
    const after = between[at] ?? before
    if (before * after <= 0) return 0
    return Math.sign(before) * Math.min(2 * Math.abs(before), 2 * Math.abs(after), Math.abs(before + after) / 2)
  })
}

const STEPS = 20

/** A curved line through the points, as a row of short straight lines. */
export function bend(points: readonly Point[]): Point[] {
  const slopes = slopesOf(points)
  return points.flatMap((to, at) => {
    const from = points[at - 1]
    if (!from) return to
    const width = to.x - from.x
    return Array.from({ length: STEPS }, (_, step) => {
      const done = (step + 1) / STEPS
      const left = 1 - done
      const bow = width * done * left * (left * slopes[at - 1]! - done * slopes[at]!)
      return { x: from.x + width * done, y: from.y + (to.y - from.y) * done * done * (3 - 2 * done) + bow }
    })
  })
}

/** Size of a phone's plot, and of the texts in it, in rem. */
const [WIDTH, HEIGHT, DIGIT, LINE, GAP] = [6, 3.8, 0.13, 0.24, 0.08]

/** Where the text of a point stands. */
interface Label {
  at: number
  /** How much of the text lies to the left of its point, from 0 to 1. */
  lean: number
  above: boolean
}

/** Finds places where the texts of points cover neither the line nor each other, for the latest point first. A text without such a place is left out. */
export function placeTexts(points: readonly (Point & { text: string })[], line: readonly Point[]): Label[] {
  // The boxes that texts must not cover: at first the points of the line, which have no size.
  const taken = line.map(({ x, y }) => ({ left: x / 100 * WIDTH, top: y / 100 * HEIGHT, width: 0, height: 0 }))
  const labels: Label[] = []
  for (let at = points.length - 1; at >= 0; at--) {
    const { x, y, text } = points[at]!
    const width = text.length * DIGIT
    const places = [true, false].flatMap(above => [x / 100, 1, 0].map(lean => ({
      lean,
      above,
      box: { left: x / 100 * WIDTH - lean * width, top: y / 100 * HEIGHT + (above ? -GAP - LINE : GAP), width, height: LINE },
    })))
    const free = places.find(({ box }) => box.left >= 0 && box.left + width <= WIDTH && box.top + LINE <= HEIGHT && taken.every(other =>
      other.left >= box.left + width || other.left + other.width <= box.left || other.top >= box.top + LINE || other.top + other.height <= box.top))
    if (!free) continue
    taken.push(free.box)
    labels.push({ at, lean: free.lean, above: free.above })
  }
  return labels
}

/** Gives n where only every n-th text below the plot is written, so that none covers the next. */
export function textStep(texts: readonly string[]): number {
  const widest = Math.max(0, ...texts.map(text => text.length)) * DIGIT + GAP
  return Math.ceil(texts.length * widest / WIDTH)
}
