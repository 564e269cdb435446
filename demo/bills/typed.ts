import { text, type Fields } from '../fields'
import { figure } from '../figure'

/** The names of fields that are never stored: they follow from other records, or only the page uses them. */
const unstored = /^_|continue$|^(attachmentList|printtime|checkgift|unitlist|skus|units|inputqty|skuKey|realqty|real_qty)$|^(can)?posted|^(jremain|jtotal|ifsettled|ifposted|billarap|new(pre)?arap)/

/** A record as it was sent. Fields that `blank` has are read in its types; unknown ones stay as they are, for they go back with the bill. */
export function typed<Row extends object>(blank: Row, data: Fields): Row {
  const row = { ...blank } as Fields
  for (const [name, value] of Object.entries(data)) {
    if (unstored.test(name)) continue
    const known = (blank as Fields)[name]
    row[name] = typeof known === 'number' ? figure(value) : typeof known === 'string' ? text(value) : value
  }
  return row as Row
}
