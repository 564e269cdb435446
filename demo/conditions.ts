import { text } from './fields'
import { isUnder, TOP } from './records/base'

/** Several values travel joined with ","; nothing and "-1" stand for all. */
export const chosen = (value: unknown) => text(value).split(',').filter(one => one && one !== '-1')

export function hasCode(wanted: unknown, code: number | string) {
  const codes = chosen(wanted)
  return !codes.length || codes.includes(String(code))
}

/** Of ids none is 0, which stands for all as well. */
export const hasId = (wanted: unknown, ...ids: number[]) => text(wanted) === '0' || ids.some(id => hasCode(wanted, id))

/** Whether a record lies in one of the chosen classes, or is the chosen one itself. */
export function hasNode(wanted: unknown, tnode: string | undefined) {
  const nodes = chosen(wanted)
  return !nodes.length || nodes.some(node => node === TOP || (!!tnode && isUnder(tnode, node)))
}

/** Both ends are included, whatever time of the day they name; a missing one is open. */
export const inPeriod = (day: string, begin: unknown, end: unknown) =>
  (!text(begin) || day >= text(begin).slice(0, 10)) && (!text(end) || day <= text(end).slice(0, 10))

/** Whether one of the texts holds the words of a search, in their order. */
export function matches(search: unknown, texts: unknown[]) {
  const words = text(search).toLowerCase().split(/\s+/).filter(Boolean)
  return !words.length || texts.some((value) => {
    const whole = text(value).toLowerCase()
    let from = 0
    return words.every((word) => {
      const at = whole.indexOf(word, from)
      from = at + word.length
      return at >= 0
    })
  })
}
