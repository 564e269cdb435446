import { text } from './fields'
import { isUnder, TOP } from './records/base'

/** The values that a condition asks for. They are sent joined with ","; an empty text and "-1" ask for all. */
export const chosen = (value: unknown) => text(value).split(',').filter(one => one && one !== '-1')

export function hasCode(wanted: unknown, code: number | string) {
  const codes = chosen(wanted)
  return !codes.length || codes.includes(String(code))
}

/** Whether a condition asks for one of these ids. As no id is 0, 0 asks for all, too. */
export const hasId = (wanted: unknown, ...ids: number[]) => text(wanted) === '0' || ids.some(id => hasCode(wanted, id))

/** Whether a record is one of the chosen ones, or in a chosen category. */
export function hasNode(wanted: unknown, tnode: string | undefined) {
  const nodes = chosen(wanted)
  return !nodes.length || nodes.some(node => node === TOP || (!!tnode && isUnder(tnode, node)))
}

/** Whether a day lies in a period, both ends included. The ends may have a time, which is ignored; a missing end is open. */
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
