/*
 * Builds the starting values of a goods bill header: zeros, empty texts, the tax for the bill type
 * and a discount of 100. Each call makes a new object with its own feelist, so bills don't share
 * fees.
 */
import type { BillHeader } from '@/core/bills/BillHeader'
import { BillGoodsHelper } from './BillGoodsHelper'

/**
 * The satisfies clause checks that the names exist in BillHeader, not that 0 suits their type, so
 * a text field belongs in blanks.
 */
const zeros = [
  'did', 'did3', 'aid1', 'aid2', 'faid', 'fmoney', 'money1', 'money2', 'money3', 'billmoney', 'totalmoney', 'discountmoney',
  'taxedmoney', 'cutoffmoney', 'cutofftaxedmoney', 'summoney', 'qty', 'inqty', 'outqty', 'fromsys',
  'feecarrier', 'feemoney', 'postedinqty', 'postedoutqty', 'canpostedinqty', 'canpostedoutqty', 'orderbillid', 'isreturn',
  'jremain', 'jremain_account', 'ifsettled', 'ifsettled_account',
] as const satisfies (keyof BillHeader)[]

const blanks = [
  'dfullname', 'dfullname3', 'address_d', 'billcode', 'afullname1', 'afullname2', 'fafullname', 'instockdate', 'outstockdate',
  'frombillcode', 'orderbillcode',
] as const satisfies (keyof BillHeader)[]

/** The fields that a new bill of goods has besides those of every bill. */
export function newGoodsHeader(billtype: number): Partial<BillHeader> {
  return {
    ...Object.fromEntries(zeros.map(field => [field, 0])),
    ...Object.fromEntries(blanks.map(field => [field, ''])),
    tax: BillGoodsHelper.getTaxAndDiscountInfo(billtype).tax,
    discount: 100,
    feelist: [],
  }
}
