/*
 * Settles what customers and suppliers are owed or owe, and books running costs and income. Each
 * path ends in `desk.file`, so that the next step already works with the changed balances.
 * `collect` and `pay` look for a dealer with overdue bills, which `settle` then looks up again and
 * closes. `expenses` merely prepares jobs, and its caller runs them at their time of the day.
 * `carryToBank` empties the two phone accounts that sales and collections fill.
 */
import { openBills } from '../books/arrears'
import { accountBalances } from '../books/funds'
import { dayFrom, dayText } from '../dates'
import { cents, sumMoney, yuan } from '../money'
import { Cost, CustomerPayment, FundTransfer, Income, Purchase, Sale, SupplierPayment, type SettlementLine } from '../records/bills'
import { dealerFields, type Dealer } from '../records/dealers'
import type { Desk } from './desk'

/**
 * Tries up to five random customers and stops at the first payment. If none of them has an overdue
 * bill, nothing is filed.
 */
export function collect(desk: Desk) {
  for (let calls = 5; calls > 0; calls--) {
    const customer = desk.dice.pick(desk.customers)
    if (!due(desk, customer, 6).length) continue
    settle(desk, CustomerPayment, customer, 6, desk.dice.pick(['10201', '10202', '10203']))
    return
  }
}

export function pay(desk: Desk, supplier: Dealer) {
  if (due(desk, supplier, 14).length) settle(desk, SupplierPayment, supplier, 14, '10201')
}

/**
 * Dates are compared as text, and the limit itself is excluded: on the 20th with 6 days, a bill of
 * the 13th is due, one of the 14th isn't.
 */
function due(desk: Desk, dealer: Dealer, days: number) {
  const before = dayText(dayFrom(desk.clock, -days))
  return openBills(desk.company, dealer.did, desk.settlements).filter(({ bill: { header, billtype } }) =>
    [Sale, Purchase].includes(billtype) && header.billdate < before)
}

/** Settles up to four due bills in full. Now and then the cents are waived. */
function settle(desk: Desk, billtype: number, dealer: Dealer, days: number, account: string) {
  const lines = due(desk, dealer, days).slice(0, 4).map(({ line }): SettlementLine => {
    // Payment and waived cents add up to `jremain`, so the bill is closed: of 123.45, either the
    // whole is paid, or 123 is paid and 0.45 waived.
    const cutofftotal = desk.dice.chance(0.3) ? yuan(cents(line.jremain) % 100) : 0
    return { ...line, totalmoney: yuan(cents(line.jremain) - cents(cutofftotal)), cutofftotal }
  })
  const money = sumMoney(lines.map(line => line.totalmoney))
  desk.file(billtype, desk.staff(billtype === CustomerPayment ? '业务员' : '会计'), { ...dealerFields(dealer), ...desk.paid(account, money) }, lines)
}

export function expenses(desk: Desk, day: Date) {
  const { dice } = desk
  const work: (() => void)[] = []
  // The amount is fixed while the jobs are listed; the bill takes the clock of the moment when its
  // job runs.
  const spend = (code: string, money: number, account: string, remark = '') =>
    work.push(() => book(desk, Cost, code, money, account, remark))
  if (day.getDay() === 6) spend('40101', dice.between(180, 460), '10101', '本周送货油费、过路费')
  if (day.getDate() === 1) spend('40102', 12_500, '10201', '仓库及门市租金')
  if (day.getDate() === 10) spend('40103', 46_800, '10201', '上月工资')
  if (day.getDate() === 15) spend('40104', dice.between(980, 1650) + 0.37, '10201')
  if (day.getDate() % 9 === 0) spend('40105', dice.between(45, 260), '10202')
  if (day.getDate() % 11 === 0) {
    // Here the amount is rolled when the job runs. Rolling it earlier would shift the later dice
    // and change the data made from them.
    work.push(() => book(desk, Income, '40201', dice.between(60, 180), '10101', '废纸箱、废铁'))
  }
  return work
}

/** Transfers what customers have paid by phone to the bank account, in whole thousands. */
export function carryToBank(desk: Desk) {
  const bank = desk.account('10201')
  const held = accountBalances(desk.company)
  for (const from of [desk.account('10202'), desk.account('10203')]) {
    // A balance of 12,380.60 gives a transfer of 12,000 and leaves 380.60. Less than 1,000, or a
    // negative balance, gives none.
    const totalmoney = from ? Math.floor((held.get(from.aid) ?? 0) / 1000) * 1000 : 0
    if (!from || !bank || totalmoney <= 0) continue
    desk.file(FundTransfer, desk.staff('会计'), {
      totalmoney, aid1: from.aid, afullname1: from.fullname, aid2: bank.aid, afullname2: bank.fullname, remark: '提现',
    }, [])
  }
}

function book(desk: Desk, billtype: number, code: string, totalmoney: number, account: string, remark: string) {
  const fee = desk.account(code)
  // Without a usable account for this cost or income, no bill is made.
  if (!fee) return
  const { aid, fullname } = fee
  desk.file(billtype, desk.staff('会计'), { ...desk.paid(account, totalmoney), remark }, [{ aid, code, afullname: fullname, totalmoney }])
}
