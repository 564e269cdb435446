import { text, type Fields } from '../fields'
import { figure } from '../figure'

/** What follows from other records, or lives on the page alone, is never stored. */
const passing = /^_|continue$|^(attachmentList|printtime|checkgift|unitlist|skus|units|inputqty|skuKey|realqty|real_qty)$|^(can)?posted|^(jremain|jtotal|ifsettled|ifposted|billarap|new(pre)?arap)/

/** A record as it came: known fields in their own types, unknown ones as they are, for they go back with the bill. */
export function typed<Row extends object>(blank: Row, data: Fields): Row {
  const row = { ...blank } as Fields
  for (const [name, value] of Object.entries(data)) {
    if (passing.test(name)) continue
    const known = (blank as Fields)[name]
    row[name] = typeof known === 'number' ? figure(value) : typeof known === 'string' ? text(value) : value
  }
  return row as Row
}
