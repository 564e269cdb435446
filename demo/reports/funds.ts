/*
 * Reports on money moving through the accounts: receipts and payments by bill or by account, the
 * flow over all accounts, the statement of one account, and the cash and bank balances. Movements
 * are signed amounts in cents, above zero for money coming in, and become yuan in the rows. The
 * receipt and payment reports share payments and the table sides, while the flow and the statement
 * share flow. Totals cover all rows found, not just the page returned.
 */
import { accountBalances, cashAndBank, fundMovements, paidOn, paidOutOn, paymentTypes, receiptTypes } from '../books/funds'
import { grouped } from '../books/turnover'
import { hasCode, hasId, hasNode, inPeriod, matches } from '../conditions'
import { text, type Fields } from '../fields'
import { pageOf, type ListQuery } from '../listing'
import type { Call } from '../method'
import { cents, sumMoney, yuan } from '../money'
import type { Account } from '../records/accounts'
import { Cost, Income, postedBetween, type Bill } from '../records/bills'
import { seenBills } from '../records/staff'
import { aboutBill } from './billrows'
import { dayBefore, newestFirst, sums, type Report, type Reports } from './report'

/** The codes that these reports have for cost and income bills. */
const flowCodes: Record<number, number> = { [Cost]: 10008, [Income]: 903 }

const IN = 0
const OUT = 1

/**
 * Matches by the code that the reports use: the query names a Cost bill as 10008 and an Income
 * bill as 903, while other types go by their own number.
 */
const isWanted = ({ billtype, header }: Bill, { billtypes, cid }: Fields) =>
  hasCode(billtypes, flowCodes[billtype] ?? billtype) && hasId(cid, header.cid)

/** The columns of a movement: money that went into the account, and money that went out. */
const inAndOut = (money: number) => ({ totalj: yuan(Math.max(0, money)), totald: yuan(Math.max(0, -money)) })

/** Each movement of money through an account. */
const flow = (accounts: Account[], bills: Bill[]) => bills.flatMap(bill => fundMovements(bill).map(({ aid, money }) => {
  // If the account is not in the list, the movement still gets its row, with an empty name and no
  // tnode.
  const account = accounts.find(row => row.aid === aid)
  return { bill, tnode: account?.tnode, money, row: { ...aboutBill(bill), aid, afullname: account?.fullname ?? '', ...inAndOut(money) } }
}))

/** What was received, or paid out, on the bills of a period and through the chosen accounts. */
function payments(call: Call, { condition }: ListQuery, side: keyof typeof sides) {
  const { billtypes, movementsOf } = sides[side]
  const nodes = new Map(call.company.accounts.map(({ aid, tnode }) => [aid, tnode]))
  // Accounts are filtered after the bills are split into movements, so a bill paid through two
  // accounts counts only with the part that went through the wanted one.
  return postedBetween(seenBills(call), billtypes, text(condition.begindate), text(condition.enddate))
    .filter(bill => isWanted(bill, condition) && matches(condition.keywords, [bill.header.dfullname, bill.header.billcode, bill.header.remark]))
    .flatMap(bill => movementsOf(bill).map(movement => ({ ...movement, bill })))
    .filter(({ aid }) => hasId(condition.accid, aid) && hasNode(condition.acctnode, nodes.get(aid)))
}

/** Money given back to customers counts against the receipts, and money that suppliers give back against the payments. */
const sides = {
  receipts: { power: 100801, billtypes: receiptTypes, movementsOf: paidOn, field: 'sktotal', sign: 1 },
  payments: { power: 100802, billtypes: paymentTypes, movementsOf: paidOutOn, field: 'fktotal', sign: -1 },
}
/**
 * With a sign of -1, movements of -5000 and 2000 cents become 50 and -20, which makes 30 yuan.
 */
const total = (movements: { money: number }[], sign: number) => sumMoney(movements.map(({ money }) => yuan(money * sign)))

/**
 * Reads sides as soon as it is called, which happens while the module loads, so that table must
 * stay above fundReports.
 */
function byBill(side: keyof typeof sides): Report {
  const { power, field, sign } = sides[side]
  return {
    powers: [power],
    run(call, query) {
      const names = new Map(call.company.accounts.map(({ aid, fullname }) => [aid, fullname]))
      // Each bill gets one row, with its movements summed and their account names joined. A group
      // holds at least one movement, so the first can stand for the bill.
      const rows = [...grouped(payments(call, query, side), ({ bill }) => bill.header.billid).values()].map(movements => ({
        ...aboutBill(movements[0]!.bill), afullname: movements.map(({ aid }) => names.get(aid)).join('、'), [field]: total(movements, sign),
      })).sort(newestFirst)
      return { ...pageOf(rows, query), sumdatasource: sums(rows, [field]) }
    },
  }
}

function byAccount(side: keyof typeof sides): Report {
  const { power, sign } = sides[side]
  return {
    powers: [power],
    run(call, query) {
      const found = grouped(payments(call, query, side), ({ aid }) => aid)
      // Going through the company's accounts keeps their order, and those without a movement found
      // get no row.
      const rows = call.company.accounts.filter(({ aid }) => found.has(aid))
        .map(({ aid, fullname }) => ({ aid, afullname: fullname, totalmoney: total(found.get(aid)!, sign) }))
      return { ...pageOf(rows, query), sumdatasource: sums(rows, ['totalmoney']) }
    },
  }
}

/** The finance reports take their period from the "modify" dates, whatever else the query has. */
export const fundReports: Reports = {
  arap_skhistory: byBill('receipts'),
  arap_fkhistory: byBill('payments'),
  arap_return_arbyaccount_app: byAccount('receipts'),
  arap_return_apbyaccount_app: byAccount('payments'),

  finance_foundsflow: {
    powers: [2412],
    run(call, query) {
      const { condition } = query
      // This uses only the bills that the operator sees. A movement that is not above zero counts
      // as OUT.
      const rows = flow(call.company.accounts, seenBills(call)).filter(({ bill, tnode, money, row }) =>
        inPeriod(row.billdate, condition.beginmodifydate, condition.endmodifydate) && isWanted(bill, condition)
        && hasId(condition.aid, row.aid) && hasNode(condition.anode, tnode) && hasCode(condition.flowtype, money > 0 ? IN : OUT)
        && matches(condition.keywords, [row.dfullname, row.billcode, row.afullname])).map(({ row }) => row).sort(newestFirst)
      return { ...pageOf(rows, query), sumdatasource: sums(rows, ['totalj', 'totald']) }
    },
  },

  /** The statement of one account: what it held before the period, then its movements, oldest first. */
  finance_foundsflow_check: {
    powers: [2403, 100801, 100802],
    run({ company }, query) {
      const { aid, beginmodifydate, endmodifydate } = query.condition
      const billdate = dayBefore(beginmodifydate)
      // Kept in cents, so that adding many rows brings in no rounding errors of decimal fractions.
      // An account without a balance starts at 0.
      let held = cents(accountBalances(company, billdate).get(Number(aid)) ?? 0)
      const opening = { billtype: 0, billname: '期初余额', billdate, ...inAndOut(held), total: yuan(held) }
      // Unlike the flow above, this reads all bills of the company, since the running balance
      // would not add up with some left out. Rows must be oldest first before the map, which
      // carries held from one to the next.
      const rows = flow(company.accounts, company.bills).map(({ row }) => row)
        .filter(row => row.aid === Number(aid) && inPeriod(row.billdate, beginmodifydate, endmodifydate))
        .sort(newestFirst).reverse().map((row) => {
          // Example: with 100 yuan held, a row of 30 in and then one of 50 out show totals of 130
          // and 80.
          held += cents(row.totalj) - cents(row.totald)
          return { ...row, total: yuan(held) }
        })
      // With the opening row among them, the sum of totalj minus the sum of totald equals the
      // closing balance.
      const all = [opening, ...rows]
      return { ...pageOf(all, query), sumdatasource: sums(all, ['totalj', 'totald']) }
    },
  },

  finance_cash_bank: {
    powers: [2403],
    run({ company }, query) {
      const { anode, keywords, endmodifydate } = query.condition
      const rows = cashAndBank(company, text(endmodifydate).slice(0, 10)).filter(({ tnode, acode, afullname }) =>
        hasNode(anode, tnode) && matches(keywords, [afullname, acode]))
      return { ...pageOf(rows, query), sumdatasource: sums(rows, ['_total']) }
    },
  },
}
