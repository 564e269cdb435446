import { sumMoney } from '../money'
import { Sale } from '../records/bills'
import { must, type CallService } from './billdesk'

// eslint-disable-next-line @typescript-eslint/no-explicit-any -- every list has rows of its own
type Row = Record<string, any>

/** An operator's calls, and the period that they ask about. */
export interface Asking { call: CallService, days: object }

/** A list, board or page that gives a certain figure. */
export type Place = (asking: Asking) => Promise<number>

export async function listOf({ call }: Asking, method: string, condition: object): Promise<{ rows: Row[], total: Row, count: number }> {
  const { datasource, sumdatasource, rowcount } = await must(call(method, { conditionparam: condition, reportparam: { pagerow: '' } }))
  return { rows: datasource, total: sumdatasource, count: rowcount }
}

export const list = (asking: Asking, pageid: string, condition: object = {}) =>
  listOf(asking, 'qx.erp.bll.report.reportmanager.getdatalist', { pageid, ...asking.days, ...condition })

/** A figure from the totals of a list. */
export const total = (figure: string, pageid: string, condition?: object): Place => async asking => (await list(asking, pageid, condition)).total[figure]
/** A figure summed over the rows of a list. */
export const rows = (figure: string, pageid: string, condition?: object): Place => async asking =>
  sumMoney((await list(asking, pageid, condition)).rows.map(row => row[figure]))
/** How many rows a list has. */
export const count = (pageid: string, condition?: object): Place => async asking => (await list(asking, pageid, condition)).count

export const plus = (...places: Place[]): Place => async asking => sumMoney(await Promise.all(places.map(place => place(asking))))
export const minus = (place: Place): Place => async asking => -(await place(asking))

const opened = new Map<number, Promise<Row>>()
/** A figure summed over the posted bills of a list, each opened as its page does. */
export const openedBills = (figure: string, pageid: string, condition?: object): Place => async (asking) => {
  const { rows } = await list(asking, pageid, { status: '20', ...condition })
  const bills = rows.map(({ billid, billtype }) => {
    if (!opened.has(billid)) opened.set(billid, must(asking.call('qx.erp.bll.bill.billbllmanager.getfulldata', { billid, billtype })))
    return opened.get(billid)!
  })
  return sumMoney((await Promise.all(bills)).map(({ header }) => header[figure]))
}

/** A figure summed over the last rows of all statements that a list leads to. */
export const statements = (figure: string, pageid: string, key: string, statement: string): Place => async (asking) => {
  const { rows } = await list(asking, pageid)
  const ends = await Promise.all(rows.map(async row => (await list(asking, statement, { [key]: row[key] })).rows.at(-1)![figure]))
  return sumMoney(ends)
}

/** The sum of what is asked about each customer, or each supplier. */
const ofDealers = (side: 'ar' | 'ap', ask: (asking: Asking, did: number) => Promise<number>): Place => async (asking) => {
  const { rows } = await listOf(asking, 'qx.erp.bll.bas.dealer.search', { groupid: side === 'ar' ? 1 : 2 })
  return sumMoney(await Promise.all(rows.map(({ did }) => ask(asking, did))))
}
/** What new bills show as owed before them. */
export const owedOnBills = (side: 'ar' | 'ap') => ofDealers(side, async (asking, did) => (await must(asking.call(`qx.erp.bll.bill.arapbll.get${side}total`, { did }))).total)
/** What the statements show as paid or let off. */
export const settled = (side: 'ar' | 'ap') => ofDealers(side, async (asking, did) =>
  (await list(asking, `arap_detail_${side}bydealer_bybilldate`, { did })).total[`reduce${side}money`])

/** The stock in a list from which products are chosen for a bill. */
export const stockToChoose = (method: string): Place => async (asking) => {
  const { rows } = await listOf(asking, `qx.erp.bll.bas.goods.${method}`, { billtype: Sale })
  const skus = rows.flatMap(row => (row.skus as Row[] | undefined)?.filter(({ unitrate }) => unitrate === 1) ?? [row])
  return sumMoney(skus.map(({ realqty }) => realqty))
}
