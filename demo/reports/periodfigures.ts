/*
 * Defines sets of figures for a period: sales, purchases, money, goods movements and profit. Each
 * set first gathers what it needs for the call, such as the bills that the operator sees, and
 * returns a function that computes the figures for a begin and end date, so several periods can be
 * computed without gathering again. seenFigures wraps this and blanks what the operator may not
 * see, while powers are only declared here, not checked.
 */
import { Settlements } from '../books/arrears'
import { buyFigures, moneyFigures, openMoney, profitFigures, saleFigures } from '../books/figures'
import { buyTypes, saleTypes } from '../books/turnover'
import { inPeriod } from '../conditions'
import type { Fields } from '../fields'
import { HIDDEN, type Call } from '../method'
import { hasPower, seenBills, seesBill, seesCost } from '../records/staff'
import { movedGoods, movedTotals } from './movements'

type FiguresOf = (begindate: string, enddate: string) => Fields

export interface PeriodReport {
  powers?: number[]
  /** The figures of any period, from the bills that the operator sees. */
  figures(call: Call): FiguresOf
  /** The names of the figures that this operator may not see. */
  hidden?(call: Call): string[]
}

/**
 * The blanks are spread last, so HIDDEN overwrites the computed figure of the same name. Calling
 * figures directly would skip this.
 */
export function seenFigures({ figures, hidden }: PeriodReport, call: Call): FiguresOf {
  const figuresOf = figures(call)
  const blanks = Object.fromEntries((hidden?.(call) ?? []).map(field => [field, HIDDEN]))
  return (...days) => ({ ...figuresOf(...days), ...blanks })
}

/** The home tab asks for these figures for every operator: what one may not see is hidden, rather than the call refused. */
export const sales: PeriodReport = {
  figures(call) {
    const bills = seenBills(call)
    return (...days) => {
      const figures = saleFigures(bills, ...days)
      return { ...figures, wstotal: figures.profit, salemoney: figures.totalmoney }
    }
  },
  // One of the three powers is enough for the sales figures, while cost and profit depend on
  // seesCost alone. salemoney and wstotal repeat totalmoney and profit, so they must be hidden
  // along with them.
  hidden: call => [
    ...[604, 2002, 9002].some(code => hasPower(call.company, call.operator, code)) ? [] : ['salecount', 'totalmoney', 'salemoney'],
    ...seesCost(call.company, call.operator) ? [] : ['costmoney', 'profit', 'wstotal'],
  ],
}

export const purchases: PeriodReport = {
  powers: [21240],
  figures(call) {
    const bills = seenBills(call)
    const settlements = new Settlements(call.company)
    return (...days) => {
      const open = openMoney(bills, settlements, buyTypes, ...days)
      return { ...buyFigures(bills, ...days), wftotal: open, yftotal: open }
    }
  },
}

export const money: PeriodReport = {
  powers: [100801, 100802],
  figures(call) {
    const bills = seenBills(call)
    const settlements = new Settlements(call.company)
    return (...days) => ({ ...moneyFigures(bills, ...days), wstotal: openMoney(bills, settlements, saleTypes, ...days) })
  },
  // Here wstotal is the open money of sales, and it is hidden together with the receipts.
  hidden: ({ company, operator }) => [
    ...hasPower(company, operator, 100801) ? [] : ['sktotal', 'wstotal'],
    ...hasPower(company, operator, 100802) ? [] : ['fktotal'],
  ],
}

export const movements: PeriodReport = {
  powers: [2504],
  figures(call) {
    // Opening stock has no bill and so counts for every operator.
    const rows = movedGoods(call.company).filter(({ bill }) => !bill || seesBill(call.operator, bill))
    return (...days) => movedTotals(rows.filter(({ billdate }) => inPeriod(billdate, ...days)))
  },
}

export const profit: PeriodReport = {
  powers: [9001],
  figures(call) {
    const bills = seenBills(call)
    return (...days) => profitFigures(bills, ...days)
  },
  hidden: ({ company, operator }) => seesCost(company, operator) ? [] : ['saleprofit', 'margin'],
}
