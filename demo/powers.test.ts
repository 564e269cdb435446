// @vitest-environment node
import { expect, test } from 'vitest'
import { kinds } from './kinds'
import {
  Cost, CustomerPayment, Delivery, Draft, GoodsReceipt, Income, Posted, Purchase, PurchaseReturn, Sale, SaleReturn, StockCheck, SupplierPayment, Transfer,
} from './records/bills'
import { Enable, Maintain, Modify, powerMenus, Print, View } from './records/powers'
import { useBillDesk } from './testing/billdesk'

const desk = useBillDesk()

/**
 * Gives the method and its payload as a fixed pair, which the tests take apart or spread into a
 * call.
 */
const manager = (verb: string, bastype: string) => [`qx.erp.bll.bas.baseinfomanager.${verb}`, { bastype }] as const
const bill = (verb: string, payload: object) => [`qx.erp.bll.bill.billbllmanager.${verb}`, payload] as const

/** Calls that change something, each with the power code and the operation on it that it needs. */
const changes = (posted: { billid: number, billtype: number }, draft: { billid: number, billtype: number }): [number, number, readonly [string, object]][] => [
  ...Object.entries(kinds).flatMap(([name, { power }]) => ['add', 'modify', 'setenable', 'remove', 'quicklyadd'].map(verb =>
    [power, Enable, manager(verb, name)] as [number, number, ReturnType<typeof manager>])),
  [0, Enable, ['qx.erp.bll.bas.unit.setdefaultunit', {}]],
  ...[
    Sale, SaleReturn, Delivery, Purchase, PurchaseReturn, GoodsReceipt, Transfer, StockCheck, CustomerPayment, SupplierPayment, Cost, Income,
  ].flatMap(billtype => ['save', 'post', 'submit', 'modifybill'].map(verb =>
    [billtype, Enable, bill(verb, { billtype })] as [number, number, ReturnType<typeof bill>])),
  [Sale, Enable, bill('copybill', posted)],
  [Delivery, Enable, bill('createbizbill', posted)],
  [SaleReturn, Enable, bill('createreturnbill', { frombillid: posted.billid, frombilltype: posted.billtype })],
  [Sale, Print, bill('printlog', posted)],
  [Sale, Enable, bill('canclebill', posted)],
  [228, Enable, bill('canclebill', posted)],
  [228, Enable, bill('deletebill', draft)],
  [StockCheck, Enable, bill('stockcheckwithsinglegood', {})],
  [2530, Enable, ['qx.erp.bll.cfg.stocklimitsettings.checkandsavestocklimit', {}]],
  [20001, Enable, ['qx.erp.bll.bas.pricetrace.batchdelete', { pricetype: 'sale' }]],
  [20011, Enable, ['qx.erp.bll.bas.pricetrace.batchdelete', { pricetype: 'buy' }]],
  [90, Enable, ['qx.erp.bll.Cfg.RolePower.SaveRolePower', { roleid: 2 }]],
  [20, Modify, ['qx.erp.bll.sysconfig.saveconfigdatasource', { detail: { g_guige_enable: true } }]],
  [53, Maintain, ['qx.erp.bll.sysconfig.saveconfigdatasource', { detail: { shopmanage: true } }]],
  [53, Maintain, ['QX.ERP.BLL.DH.Baseinfo.B2B2CSettings.save', {}]],
  [201, Enable, ['qx.erp.bll.sysconfig.saveconfigdatasource', { detail: { deal1enable: true } }]],
  [10030202, Enable, ['qx.erp.bll.print.printmanager.saveprintcfg', {}]],
  [10030202, Enable, ['qx.erp.bll.print.printmanager.saveprintconfig', {}]],
  [204, Enable, ['qx.erp.bll.profilerebuilder.reuild', {}]],
]

test('a power that no post can be given is refused to administrators too', async () => {
  // The desk's operator makes this call. A code that stands in no menu has to be reported as
  // unknown, not let through because an administrator asks.
  expect((await desk.call('qx.erp.bll.bill.billbllmanager.loaddatalist', { conditionparam: { billtype: 77 } })).msg).toContain('未知权限 77')
})

test('each call that changes something is refused to operators who lack only its own power, and to no others', async () => {
  // This is the post of the operator who signs in below. The test rewrites its powers before each
  // call.
  const post = desk.company.roles.find(({ fullname }) => fullname === '销售员')!
  // Each entry holds a code and, in third place, the operations that can be granted on it.
  // Together they are everything a post can have.
  const everything = powerMenus.flatMap(({ entries }) => entries)
  const { call } = await desk.signIn('sales', 'xs123456')
  // The calls need a real sale to work on, one posted and one still a draft. Only its id and kind
  // are passed on.
  const find = (status: number) => {
    const { billtype, header: { billid } } = desk.company.bills.find(row => row.billtype === Sale && row.header.status === status)!
    return { billtype, billid }
  }
  const wrong: string[] = []
  // A call may be listed with two codes, as canclebill is with Sale and 228. It needs both, and
  // each is taken away on its own while the other stays.
  for (const [code, operation, [method, payload]] of changes(find(Posted), find(Draft))) {
    // The first round takes away just the one operation on the one code, the second gives
    // everything.
    for (const held of [false, true]) {
      // The powers are replaced as a whole, so nothing is left over from the round before. For
      // Sale and Print, the first round keeps the other operations on Sale and all of those on
      // other codes.
      post.powers = Object.fromEntries(everything.map(([known, , offered]) =>
        [known, offered.filter(one => held || known !== code || one !== operation)]))
      const { type } = await call(method, payload)
      // Wrong is a refusal with the power held, or none without it. Other errors don't count,
      // since many payloads are empty and may fail later for their own reasons.
      if ((type === 'nopower_error') === held) wrong.push(`${method} ${JSON.stringify(payload)} ${code}/${operation}: ${type}`)
    }
  }
  // Collecting the failures first shows all of them in one run, each with its call and power.
  expect(wrong).toEqual([])
})

test('what calls show of a bill needs the power for its own kind, whatever kind the call names', async () => {
  const { call } = await desk.signIn('sales', 'xs123456')
  // The last posted bill of a kind, as stored in the company's list.
  const latest = (billtype: number) => desk.company.bills.filter(row => row.billtype === billtype && row.header.status === Posted).at(-1)!.header
  // The first argument holds the kinds that the call names, the second the bill that it is really
  // about. Keeping them apart makes it possible to name a wrong kind on purpose.
  const questions = (named: { billtype: number, payment: number, statement: number }, { billid, did }: { billid: number, did: number }) => [
    ['qx.erp.bll.print.printmanager.getpreviewbillinfo', { billtype: named.billtype }],
    ['qx.erp.bll.print.printmanager.getpreviewbillinfo', { billtype: named.statement }],
    bill('getrelationdatalist', { conditionparam: { billid, billtype: named.billtype } }),
    bill('loaddatalist', { conditionparam: { did, billtype: named.payment } }),
    ['qx.erp.bll.report.reportmanager.getgoodsbybillid', { billid }],
  ] as const
  const sold = { billtype: Sale, payment: CustomerPayment, statement: 2201 }
  const bought = { billtype: Purchase, payment: SupplierPayment, statement: 2211 }
  // Only the type of each reply matters here. The answers keep the order of the questions.
  const answers = (ask: typeof call, asked: ReturnType<typeof questions>) => Promise.all(asked.map(async ([method, payload]) => (await ask(method, payload)).type))
  expect(await answers(call, questions(sold, latest(Sale)))).toEqual(Array(5).fill('normal'))
  // The same questions about a purchase are answered for the desk's operator, so the refusals on
  // the next line come from missing powers and not from faulty questions.
  expect(await answers(desk.call, questions(bought, latest(Purchase)))).toEqual(Array(5).fill('normal'))
  expect(await answers(call, questions(bought, latest(Purchase)))).toEqual(Array(5).fill('nopower_error'))

  // The salesman names kinds of his own for the purchase.
  const [, , related, open] = questions(sold, latest(Purchase))
  // Naming a sale doesn't reveal what is related to the purchase: the list comes back empty.
  expect((await call(...related)).data.datasource).toEqual([])
  // Asking for a supplier's open bills under the name of customer payments is refused outright.
  expect((await call(...open)).type).toBe('nopower_error')
})

test('related bills, and the one that fills the preview of a new kind, are of kinds that the operator may see', async () => {
  const { call } = await desk.signIn('stock', 'ck123456')
  const post = desk.company.roles.find(({ fullname }) => fullname === '仓管员')!
  // These are added to what the post already has. Viewing deliveries lets the operator ask about
  // one, and the power for Cost is needed for the preview below.
  Object.assign(post.powers, { [Delivery]: [View], [Cost]: [View] })
  const { billid } = desk.company.bills.find(({ billtype }) => billtype === Delivery)!.header
  // Within this test the name stands for this function and hides the imported table of kinds.
  const kinds = async (ask: typeof call) => {
    const { data } = await ask(...bill('getrelationdatalist', { conditionparam: { billid, billtype: Delivery } }))
    return data.datasource.map((row: { billtype: number }) => row.billtype)
  }
  // Shows that the delivery does have a related sale, without which the next check would prove
  // nothing.
  expect(await kinds(desk.call)).toContain(Sale)
  expect(await kinds(call)).not.toContain(Sale)

  // With no bill of this kind left, the preview has to be filled from a bill of another kind.
  desk.company.bills = desk.company.bills.filter(({ billtype }) => billtype !== Cost)
  const { data } = await call('qx.erp.bll.print.printmanager.getpreviewbillinfo', { billtype: Cost })
  // The kind that was chosen must be among the codes of the post. They are compared as texts,
  // because the keys of an object are texts.
  expect(Object.keys(post.powers)).toContain(String(data.billtype))
})
