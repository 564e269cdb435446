import { matches, pageOf } from '../listing'
import { text } from '../method'
import { yuan } from '../money'
import { billKinds, Cost, Income } from '../records/bills'
import { cashAndBank, fundMovements } from '../records/funds'
import { hasCode, hasId, hasNode, inPeriod, newestFirst, sums, type Reports } from './report'

/** This report's own codes for cost and income bills. */
const flowCodes: Record<number, number> = { [Cost]: 10008, [Income]: 903 }

const IN = 0
const OUT = 1

export const fundReports: Reports = {
  /** Each movement of money through an account; the shown period is the one of the "modify" dates. */
  finance_foundsflow: {
    powers: [2412],
    run({ company }, query) {
      const { condition } = query
      const rows = company.bills.flatMap((bill) => {
        const { header, billtype } = bill
        const { billid, billcode, billdate, dfullname, cfullname } = header
        if (!inPeriod(billdate, condition.beginmodifydate, condition.endmodifydate)
          || !hasCode(condition.billtypes, flowCodes[billtype] ?? billtype) || !hasId(condition.cid, header.cid)) return []
        return fundMovements(bill).flatMap(({ aid, money }) => {
          const account = company.accounts.find((row) => row.aid === aid)
          const afullname = account?.fullname ?? ''
          if (!hasId(condition.aid, aid) || !hasNode(condition.anode, account?.tnode) || !hasCode(condition.flowtype, money > 0 ? IN : OUT)
            || !matches(condition.keywords, [dfullname, billcode, afullname])) return []
          return [{
            billid, billtype, billcode, billname: billKinds[billtype]!.name, billdate, dfullname, cfullname, aid, afullname,
            totalj: yuan(Math.max(0, money)), totald: yuan(Math.max(0, -money)),
          }]
        })
      }).sort(newestFirst)
      return { ...pageOf(rows, query), sumdatasource: sums(rows, ['totalj', 'totald']) }
    },
  },

  finance_cash_bank: {
    powers: [2403],
    run({ company }, query) {
      const rows = cashAndBank(company).filter(({ tnode, afullname }) =>
        hasNode(query.condition.anode, tnode) && matches(text(query.condition.keywords), [afullname]))
      return { ...pageOf(rows, query), sumdatasource: sums(rows, ['_total']) }
    },
  },
}
