/*
 * Looks up the report that a call asks for and runs it. Several modules supply reports by id,
 * merged here into one table; report reads the query, finds the entry, has its powers checked and
 * returns what its run gives.
 */
import { text } from '../fields'
import { listQuery } from '../listing'
import { needView, type Call } from '../method'
import { Refusal } from '../refusal'
import { balanceReports } from './balances'
import { fundReports } from './funds'
import { historyReports } from './histories'
import { movementReports } from './movements'
import { periodReports } from './periods'
import { rankingReports } from './rankings'
import type { Reports } from './report'
import { statementReports } from './statements'
import { stockReports } from './stocks'
import { tradeReports } from './trade'

const reports: Reports = {
  ...balanceReports,
  ...fundReports,
  ...historyReports,
  ...movementReports,
  ...periodReports,
  ...rankingReports,
  ...statementReports,
  ...stockReports,
  ...tradeReports,
}

/** The report that the call names by its `pageid`. */
export function report(call: Call) {
  const query = listQuery(call.data)
  const pageid = text(query.condition.pageid)
  // Only own keys count, so a pageid such as "constructor" is refused as well.
  if (!Object.hasOwn(reports, pageid)) throw new Refusal(`未知报表 ${pageid}`)
  const { powers, run } = reports[pageid]!
  // Entries without powers, such as getbill, do their own check in run.
  if (powers) needView(call, ...powers)
  return run(call, query)
}
