import { fullData } from '../bills/view'
import type { Fields } from '../fields'
import { needEnable, needView, type Call, type Methods } from '../method'
import { isPosted, Purchase, Sale } from '../records/bills'
import { desktop } from '../records/printers'
import { templateOf, type PrintTemplate } from '../records/printtemplates'
import { hasPower, seenBills } from '../records/staff'
import { Refusal } from '../refusal'
import { dealerStatement } from '../reports/statements'
import { randomToken } from '../state'

const SETTINGS = 10030202

/** The printing settings that clients send, with their names among the company's settings. */
const switches = { isselectconfig: 'IsSelectConfig', remoteprint: 'RemotePrint', remoteprintpoint: 'RemotePrintPoint' } as const

/** The print templates of statements, each with the power that an operator needs to see such statements. */
const statements: Record<number, number> = { 2201: 2204, 2211: 2231 }

/** An example for the print template of a statement: that of the dealer on the latest sale or purchase, for its month. */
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

  /** A bill with which a print template is previewed: the longest of the latest ones. */
  'qx.erp.bll.print.printmanager.getpreviewbillinfo'(call) {
    needView(call, SETTINGS)
    const billtype = Number(call.data.billtype)
    needView(call, statements[billtype] ?? billtype)
    if (statements[billtype]) return exampleStatement(call, billtype)
    const posted = seenBills(call).filter(bill => isPosted(bill) && hasPower(call.company, call.operator, bill.billtype))
    const own = posted.filter(bill => bill.billtype === billtype)
    // If there is no bill of this type yet, one of another type fills the columns.
    const [longest] = (own.length ? own : posted).slice(-20).sort((a, b) => b.body0.datasource.length - a.body0.datasource.length)
    if (!longest) throw new Refusal('还没有单据可供预览')
    return fullData(call, longest)
  },

  'qx.erp.bll.print.printmanager.getprinterlist': () => ({ data: desktop.printers.map(printername => ({ printername })) }),

  'qx.erp.bll.print.printmanager.submitprinttaskdata'({ state, session, data }) {
    // Others may get the link to the print, so the keys of the session aren't kept with its content.
    const { s: _s, tok: _tok, ...structure }: Fields = data
    const token = randomToken()
    state.printtasks.set(token, { structure, session })
    return { token }
  },
}
