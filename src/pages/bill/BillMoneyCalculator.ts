import { toRaw } from 'vue'
import type { BillHeader } from '@/core/bills/BillHeader'
import { billKind } from '@/core/bills/billKinds'
import type { BillLine } from '@/core/bills/BillLine'
import { numberOf } from '@/core/decimals'
import { fixDiscount, fixMoney, fixPrice, fixQty, rounding } from '@/core/formatter'
import { BillGoodsHelper } from './BillGoodsHelper'

type FigureName
  = 'mqty' | 'qty' | 'mprice' | 'price' | 'discount' | 'tax' | 'qtyrate' | 'nqtyrate'
    | 'totalmoney' | 'discountmoney1' | 'mdiscountprice1' | 'discountmoney' | 'mdiscountprice'
    | 'taxedmoney' | 'mtaxedprice' | 'taxmoney'
    | 'cutofftaxedmoney' | 'cutoffmoney' | 'discountamount' | 'scoremoney' | 'couponmoney'

/**
 * A line as the rules read it. A figure that is absent makes the result NaN, and a division by 0 makes it infinite or
 * NaN. The roundings turn all of these into 0.
 */
type Figures = Record<FigureName, number>

const figuresOf = (line: BillLine) => line as Figures

/** Whether a figure is there and is 0. A quantity of 0 is calculated from price and amount, an absent one is not. */
const isZero = (value: unknown) => value != null && Number(value) === 0

export const taxFactor = (line: BillLine) => 1 + numberOf(line.tax) / 100

/** Base units in one unit of the line. */
const rateOf = (line: Figures) => numberOf(line.qtyrate) || numberOf(line.nqtyrate) || 1

const discounted = (amount: number, line: Figures) => amount * (line.discount ?? 100) / 100

/** The same for a typed amount. Half a cent may be rounded the other way here, as it is on the server. */
const discountedTyped = (amount: number, line: Figures) => amount * ((line.discount ?? 100) / 100)

const undiscounted = (amount: number, line: Figures) => amount / ((line.discount ?? 100) / 100)

const setDiscount = (line: Figures) => line.discount = isZero(line.discount) ? 100 : fixDiscount(line.discount ?? 100)

/** Calculates the remaining figures from the line's discounted amount and quantity. */
function finish(line: Figures) {
  line.discountmoney = fixMoney(line.discountmoney1)
  line.mdiscountprice = fixPrice(line.discountmoney / line.mqty)
  line.taxedmoney = fixMoney(line.discountmoney1 * taxFactor(line))
  line.mtaxedprice = fixPrice(line.taxedmoney / line.mqty)
  line.taxmoney = fixMoney(line.taxedmoney - line.discountmoney1)
}

/** Takes a quantity that was calculated from an amount and a price. */
function setQuantity(line: Figures, mqty: number) {
  line.mqty = fixQty(mqty)
  line.qty = fixQty(line.mqty * rateOf(line))
}

/**
 * Calculates the money of lines. Each field that the operator can type has a rule of its own; there is no general
 * formula. Each step is rounded before the next one uses it, so changing the order of the steps changes cents.
 */
export class BillMoneyCalculator {
  private readonly billtype: number

  constructor({ billtype }: { billtype: number }) {
    this.billtype = billtype
  }

  /** Runs after a quantity was typed, and when a price comes from the price list. */
  reCalcByMqty(edited: BillLine) {
    const line = figuresOf(edited)
    const { mprice, mqty } = line
    line.nqtyrate = line.nqtyrate || 1
    setDiscount(line)
    line.qty = fixQty(mqty * rateOf(line))
    line.totalmoney = fixMoney(mprice * mqty)
    line.discountmoney1 = fixMoney(discounted(line.totalmoney, line))
    line.mdiscountprice1 = fixPrice(isZero(mqty) ? discounted(mprice, line) : line.discountmoney1 / mqty)
    line.price = fixPrice(mprice / rateOf(line))
    line.discountmoney = fixMoney(line.discountmoney1)
    line.mdiscountprice = fixPrice(line.mdiscountprice1)
    line.taxedmoney = fixMoney(line.discountmoney1 * taxFactor(line))
    line.mtaxedprice = fixPrice(isZero(mqty) ? line.mdiscountprice1 * taxFactor(line) : line.taxedmoney / mqty)
    line.taxmoney = fixMoney(line.taxedmoney - line.discountmoney1)
  }

  reCalcByMprice(edited: BillLine) {
    const line = figuresOf(edited)
    if (isZero(line.mprice)) line.totalmoney = 0
    if (isZero(line.mqty) && isZero(line.totalmoney)) {
      line.discountmoney = 0
      line.discountmoney1 = 0
      line.taxedmoney = 0
      line.mdiscountprice1 = fixPrice(discounted(line.mprice, line))
      line.price = fixPrice(line.mprice / rateOf(line))
      line.mprice = fixPrice(line.mprice)
      line.mtaxedprice = fixPrice(line.mdiscountprice1 * taxFactor(line))
      return
    }
    // The amount is calculated with the price as it was typed, before the price is rounded.
    if (isZero(line.mqty)) setQuantity(line, line.totalmoney / line.mprice)
    else line.totalmoney = fixMoney(line.mqty * line.mprice)
    line.discountmoney1 = fixMoney(discounted(line.totalmoney, line))
    line.mdiscountprice1 = fixPrice(line.discountmoney1 / line.mqty)
    line.mprice = fixPrice(line.mprice)
    line.price = fixPrice(line.mprice / rateOf(line))
    finish(line)
  }

  /** The taxed price can't be changed by itself: it is calculated from the price. */
  reCalcByTaxedPrice(edited: BillLine) {
    this.reCalcByMprice(edited)
  }

  reCalcByDiscountPrice1(edited: BillLine) {
    const line = figuresOf(edited)
    if (isZero(line.mqty) && isZero(line.discountmoney1)) {
      setDiscount(line)
      line.mprice = fixPrice(undiscounted(line.mdiscountprice1, line))
      line.price = fixPrice(line.mprice / rateOf(line))
      line.mtaxedprice = fixPrice(line.mdiscountprice1 * taxFactor(line))
      return
    }
    if (isZero(line.mqty)) {
      setQuantity(line, line.discountmoney1 / line.mdiscountprice1)
      setDiscount(line)
      line.totalmoney = fixMoney(undiscounted(line.discountmoney1, line))
      line.mprice = fixPrice(line.totalmoney / line.mqty)
      line.price = fixPrice(line.mprice / rateOf(line))
    }
    else {
      line.discountmoney1 = fixMoney(line.mdiscountprice1 * line.mqty)
      if (isZero(line.totalmoney)) {
        line.discount = 100
        line.mprice = fixPrice(line.mdiscountprice1)
        line.price = fixPrice(line.mdiscountprice1 / rateOf(line))
        line.totalmoney = fixMoney(line.discountmoney1)
      }
      else {
        line.discount = fixDiscount(line.discountmoney1 / line.totalmoney * 100)
      }
    }
    finish(line)
  }

  reCalcByTotalMoney(edited: BillLine) {
    const line = figuresOf(edited)
    if (isZero(line.mqty) && isZero(line.mprice)) {
      line.discountmoney1 = fixMoney(discountedTyped(line.totalmoney, line))
      line.taxedmoney = fixMoney(line.discountmoney1 * taxFactor(line))
      return
    }
    const priced = isZero(line.mqty)
    if (priced) setQuantity(line, line.totalmoney / line.mprice)
    else line.mprice = fixPrice(line.totalmoney / line.mqty)
    line.discountmoney1 = fixMoney(discountedTyped(line.totalmoney, line))
    line.mdiscountprice1 = fixPrice(line.discountmoney1 / line.mqty)
    if (!priced) line.price = fixPrice(line.mprice / rateOf(line))
    finish(line)
  }

  reCalcByDiscountMoney1(edited: BillLine) {
    const line = figuresOf(edited)
    if (isZero(line.mdiscountprice1) && isZero(line.mqty)) {
      setDiscount(line)
      line.totalmoney = fixMoney(undiscounted(line.discountmoney1, line))
      line.taxedmoney = fixMoney(line.discountmoney1 * taxFactor(line))
      return
    }
    if (isZero(line.mqty)) {
      setQuantity(line, line.discountmoney1 / line.mdiscountprice1)
      setDiscount(line)
      line.totalmoney = fixMoney(undiscounted(line.discountmoney1, line))
    }
    else {
      line.mdiscountprice1 = fixPrice(line.discountmoney1 / line.mqty)
      if (isZero(line.totalmoney)) {
        line.discount = 100
        line.totalmoney = fixMoney(line.discountmoney1)
        line.mprice = line.mdiscountprice1
      }
      else {
        line.discount = fixDiscount(line.discountmoney1 / line.totalmoney * 100)
      }
    }
    finish(line)
  }

  reCalcByTaxedMoney(edited: BillLine) {
    const line = figuresOf(edited)
    const { taxedmoney } = line
    if (isZero(line.mtaxedprice) && isZero(line.mqty)) {
      line.discountmoney1 = fixMoney(taxedmoney / taxFactor(line))
      line.discountmoney = fixMoney(line.discountmoney1)
      setDiscount(line)
      line.totalmoney = fixMoney(undiscounted(line.discountmoney1, line))
    }
    else {
      const priced = isZero(line.mqty)
      if (priced) setQuantity(line, taxedmoney / line.mtaxedprice)
      else line.mtaxedprice = fixPrice(taxedmoney / line.mqty)
      line.discountmoney1 = fixMoney(taxedmoney / taxFactor(line))
      line.mdiscountprice1 = fixPrice(line.discountmoney1 / line.mqty)
      line.discountmoney = fixMoney(line.discountmoney1)
      line.mdiscountprice = fixPrice(line.discountmoney / line.mqty)
      if (priced) {
        setDiscount(line)
        line.totalmoney = fixMoney(undiscounted(line.discountmoney1, line))
        line.mprice = fixPrice(line.totalmoney / line.mqty)
        line.price = fixPrice(line.mprice / rateOf(line))
      }
      else if (!isZero(line.totalmoney) && BillGoodsHelper.getDiscountVisible(this.billtype)) {
        line.discount = fixDiscount(line.discountmoney1 / line.totalmoney * 100)
      }
      else {
        line.discount = 100
        line.totalmoney = line.discountmoney1
        line.mprice = line.mdiscountprice1
        line.price = fixPrice(line.mprice / rateOf(line))
      }
    }
    line.taxmoney = fixMoney(taxedmoney - line.discountmoney1)
  }

  reCalcByTax(edited: BillLine) {
    const line = figuresOf(edited)
    if (!isZero(line.mqty)) {
      line.taxedmoney = fixMoney(line.discountmoney1 * taxFactor(line))
      line.mtaxedprice = fixPrice(line.taxedmoney / line.mqty)
      line.taxmoney = fixMoney(line.taxedmoney - line.discountmoney1)
    }
    else {
      line.mtaxedprice = fixPrice(line.mdiscountprice1 * taxFactor(line))
      if (!isZero(line.discountmoney1) && isZero(line.mtaxedprice)) {
        line.taxedmoney = fixMoney(line.discountmoney1 * taxFactor(line))
        line.taxmoney = fixMoney(line.taxedmoney - line.discountmoney1)
      }
      else if (!isZero(line.mtaxedprice) && isZero(line.totalmoney)) {
        line.mdiscountprice1 = fixPrice(line.mtaxedprice / taxFactor(line))
        setDiscount(line)
        line.mprice = fixPrice(undiscounted(line.mdiscountprice1, line))
      }
    }
    line.discountmoney = fixMoney(line.discountmoney1)
  }

  reCalcByDiscount(edited: BillLine) {
    const line = figuresOf(edited)
    if (!isZero(line.mqty)) {
      line.discountmoney1 = fixMoney(discounted(line.totalmoney, line))
      line.mdiscountprice1 = fixPrice(line.discountmoney1 / line.mqty)
      finish(line)
    }
    else if (!isZero(line.discount)) {
      line.mdiscountprice1 = fixPrice(discountedTyped(line.mprice, line))
      if (isZero(line.mdiscountprice1) && !isZero(line.totalmoney)) {
        line.discountmoney1 = fixMoney(discountedTyped(line.totalmoney, line))
        line.taxedmoney = fixMoney(line.discountmoney1 * taxFactor(line))
      }
      else {
        line.mtaxedprice = fixPrice(line.mdiscountprice1 * taxFactor(line))
      }
    }
  }

  /**
   * Runs after the line's share of the bill discount was taken off its taxed amount. The line's own discount stays as
   * it is.
   */
  reCalcByCutOffTaxedMoney(edited: BillLine) {
    const line = figuresOf(edited)
    line.taxedmoney = fixMoney(line.taxedmoney)
    line.discountmoney = fixMoney(line.taxedmoney / taxFactor(line))
    if (!isZero(line.mqty)) {
      line.mtaxedprice = fixPrice(line.taxedmoney / line.mqty)
      line.mdiscountprice = fixPrice(line.discountmoney / line.mqty)
    }
    line.discountamount = fixMoney(line.discountmoney1 - line.discountmoney)
    line.taxmoney = fixMoney(line.taxedmoney - line.discountmoney)
    line.cutoffmoney = fixMoney(line.discountamount - numberOf(line.scoremoney) - numberOf(line.couponmoney))
  }

  /** Adds up the lines in the header. Quantities are added whatever their units, boxes and pieces alike. */
  calcGoodsMoney(list: readonly BillLine[], header: Partial<BillHeader>) {
    const fixMoney = rounding('MoneyPrecision')
    const fixQty = rounding('QtyPrecision')
    let qty = 0
    let total = 0
    let tax = 0
    let taxed = 0
    let discounted = 0
    let discounted1 = 0
    for (const line of toRaw(list)) {
      qty += fixQty(line.mqty)
      total = fixMoney(numberOf(line.totalmoney) + total)
      tax = fixMoney(numberOf(line.taxmoney) + tax)
      taxed = fixMoney(numberOf(line.taxedmoney) + taxed)
      discounted = fixMoney(numberOf(line.discountmoney) + discounted)
      discounted1 = fixMoney(numberOf(line.discountmoney1) + discounted1)
    }
    header.qty = fixQty(qty)
    header.totalmoney = total
    header.taxmoney = tax
    header.taxedmoney = taxed
    header.discountmoney = discounted
    header.discountmoney1 = discounted1
    header.cutoffmoney = fixMoney(header.cutofftaxedmoney)
    // Fees that the buyer bears are paid with the bill.
    header.billmoney = numberOf(header.feecarrier) ? fixMoney(taxed + numberOf(header.feemoney)) : taxed
    header.online = 0
    header[billKind(this.billtype)?.store?.id === 'soutid' ? 'outqty' : 'inqty'] = header.qty
  }
}
