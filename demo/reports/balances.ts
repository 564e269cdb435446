/*
 * Builds the finance reports that state balances rather than movements: what dealers owe or are
 * owed, and what the cash and bank accounts hold. Each report hands the query's end date to the
 * books, sorts the largest amount first, cuts out the page asked for and sums over all rows found,
 * not only that page.
 */
import { balances } from '../books/arrears'
import { cashAndBank } from '../books/funds'
import { hasId, matches } from '../conditions'
import { text } from '../fields'
import { pageOf } from '../listing'
import { mainContact } from '../records/dealers'
import { sums, type Report, type Reports } from './report'

/** What each dealer owes, or is owed, at the end of the period. */
const dealerBalances = (power: number, groupid: number, field: 'artotal' | 'aptotal'): Report => ({
  powers: [power],
  run({ company }, query) {
    const owed = balances(company, text(query.condition.endmodifydate))
    const { did, cid, keywords } = query.condition
    // Dealers whose balance is zero or absent drop out here, so the lookup with `!` below finds an
    // amount for each remaining row.
    const rows = company.dealers.filter(row => row.groupid === groupid && !row.isparent && owed.get(row.did)
      && hasId(did, row.did) && hasId(cid, row.defaultclerk)
      && matches(keywords, [row.fullname, row.code, mainContact(row)?.name, mainContact(row)?.mobile])).map((row) => {
      const contact = mainContact(row)
      return { did: row.did, dfullname: row.fullname, c_dutyofficer: contact?.name ?? '', c_tel: contact?.mobile ?? '', [field]: owed.get(row.did)! }
    }).sort((one, other) => Number(other[field]) - Number(one[field]))
    return { ...pageOf(rows, query), sumdatasource: sums(rows, [field]) }
  },
})

export const balanceReports: Reports = {
  arap_arbydealer_bybilldate: dealerBalances(2204, 1, 'artotal'),
  arap_apbydealer_bybilldate: dealerBalances(2231, 2, 'aptotal'),

  kavrens_finance_balance: {
    powers: [2403],
    run({ company }, query) {
      const rows = cashAndBank(company, text(query.condition.enddate)).map(({ _total, ...account }) => ({ ...account, totalbalance: _total }))
        .sort((one, other) => other.totalbalance - one.totalbalance)
      return { ...pageOf(rows, query), sumdatasource: sums(rows, ['totalbalance']) }
    },
  },
}
