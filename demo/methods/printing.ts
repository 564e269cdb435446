import { fullData } from '../bills/view'
import { needEnable, type Call, type Fields, type Methods } from '../method'
import { cents, yuan } from '../money'
import { isPosted, Purchase, Sale } from '../records/bills'
import { desktop } from '../records/printers'
import { templateOf, type PrintTemplate } from '../records/printtemplates'
import { Refusal } from '../refusal'
import { randomToken } from '../state'

const SETTINGS = 10030202

/** What the pages that print set for the whole company. */
const switches = { isselectconfig: 'IsSelectConfig', remoteprint: 'RemotePrint', remoteprintpoint: 'RemotePrintPoint' } as const

const statements = [2201, 2211]

/** Statements have no bill of their own: their example lists some of one dealer's. */
function exampleStatement({ company }: Call, billtype: number) {
  const [from, raised, balance] = billtype === 2201 ? [Sale, 'raisearmoney', 'artotal'] : [Purchase, 'raiseapmoney', 'aptotal']
  const bills = company.bills.filter((bill) => bill.billtype === from && isPosted(bill))
  const { did, dfullname } = bills.at(-1)?.header ?? { did: 0, dfullname: '' }
  let total = 0
  const datasource = bills.filter(({ header }) => header.did === did).slice(-8).map(({ header }) => {
    total += cents(header.billmoney)
    const { billdate, billcode, billmoney, cfullname } = header
    return { billdate, billcode, cfullname, billname: from === Sale ? '销售单' : '采购单', [raised]: billmoney, [balance]: yuan(total) }
  })
  const [beginmodifydate, endmodifydate] = [datasource[0]?.billdate, datasource.at(-1)?.billdate]
  return { billtype, header: { billtype, dfullname, beginmodifydate, endmodifydate, [raised]: yuan(total) }, body0: { datasource } }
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
    const billtype = Number(call.data.billtype)
    if (statements.includes(billtype)) return exampleStatement(call, billtype)
    const posted = call.company.bills.filter(isPosted)
    const own = posted.filter((bill) => bill.billtype === billtype)
    // Where there is none yet, another one's goods show the columns.
    const [longest] = (own.length ? own : posted).slice(-20).sort((a, b) => b.body0.datasource.length - a.body0.datasource.length)
    if (!longest) throw new Refusal('还没有单据可供预览')
    return fullData(call, longest)
  },

  'qx.erp.bll.print.printmanager.getprinterlist': () => ({ data: desktop.printers.map((printername) => ({ printername })) }),

  'qx.erp.bll.print.printmanager.submitprinttaskdata'({ state, session, data }) {
    // Whoever has the link must not find the session with the content.
    const { s: _s, tok: _tok, ...structure }: Fields = data
    const token = randomToken()
    state.printtasks.set(token, { structure, session })
    return { token }
  },
}
