import { fullData } from '../bills/view'
import type { Fields } from '../fields'
import { needEnable, needView, type Call, type Methods } from '../method'
import { isPosted, Purchase, Sale } from '../records/bills'
import { desktop } from '../records/printers'
import { templateOf, type PrintTemplate } from '../records/printtemplates'
import { seenBills } from '../records/staff'
import { Refusal } from '../refusal'
import { dealerStatement } from '../reports/statements'
import { randomToken } from '../state'

const SETTINGS = 10030202

/** What the pages that print set for the whole company. */
const switches = { isselectconfig: 'IsSelectConfig', remoteprint: 'RemotePrint', remoteprintpoint: 'RemotePrintPoint' } as const

const statements = [2201, 2211]

/** Statements have no bill of their own: their example is that of the dealer with whom the last bill was written. */
function exampleStatement({ company }: Call, billtype: number) {
  const [from, side] = billtype === 2201 ? [Sale, 'ar'] as const : [Purchase, 'ap'] as const
  const { did, dfullname, billdate } = company.bills.filter(bill => bill.billtype === from && isPosted(bill)).at(-1)?.header ?? { did: 0, dfullname: '', billdate: '' }
  const days = { beginmodifydate: `${billdate.slice(0, 8)}01`, endmodifydate: billdate }
  const { rows, sumdatasource } = dealerStatement(company, side, did, days.beginmodifydate, days.endmodifydate)
  return { billtype, header: { billtype, dfullname, ...days, ...sumdatasource }, body0: { datasource: rows } }
}

export const printingMethods: Methods = {
  'qx.erp.bll.print.printmanager.getprintcfg': ({ company, data }) =>
    ({ result: [templateOf(company, Number(data.billtype))].filter(Boolean) }),

  'qx.erp.bll.print.printmanager.saveprintcfg'(call) {
    needEnable(call, SETTINGS)
    const billtype = Number(call.data.billtype)
    if (!templateOf(call.company, billtype)) throw new Refusal('没有这种单据的打印模板')
    call.company.printtemplates.set(billtype, call.data as PrintTemplate)
    return { result: 'success' }
  },

  'qx.erp.bll.print.printmanager.saveprintconfig'(call) {
    needEnable(call, SETTINGS)
    for (const [key, setting] of Object.entries(switches)) {
      const value = call.data[key]
      if (typeof value === typeof call.company.settings[setting]) call.company.settings[setting] = value as string
    }
    return { result: 'success' }
  },

  /** A bill to show a template with: the longest of the company's latest. */
  'qx.erp.bll.print.printmanager.getpreviewbillinfo'(call) {
    needView(call, SETTINGS)
    const billtype = Number(call.data.billtype)
    if (statements.includes(billtype)) return exampleStatement(call, billtype)
    const posted = seenBills(call).filter(isPosted)
    const own = posted.filter(bill => bill.billtype === billtype)
    // Where there is none yet, another one's goods show the columns.
    const [longest] = (own.length ? own : posted).slice(-20).sort((a, b) => b.body0.datasource.length - a.body0.datasource.length)
    if (!longest) throw new Refusal('还没有单据可供预览')
    return fullData(call, longest)
  },

  'qx.erp.bll.print.printmanager.getprinterlist': () => ({ data: desktop.printers.map(printername => ({ printername })) }),

  'qx.erp.bll.print.printmanager.submitprinttaskdata'({ state, session, data }) {
    // Whoever has the link must not find the session with the content.
    const { s: _s, tok: _tok, ...structure }: Fields = data
    const token = randomToken()
    state.printtasks.set(token, { structure, session })
    return { token }
  },
}
