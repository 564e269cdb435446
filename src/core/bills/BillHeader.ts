import { BillStatus } from './BillStatus'

/** An uploaded file, as the upload service answers it. */
export interface Attachment {
  url: string
  filename?: string
  md5?: string
}

/** The fields that every new header has. */
export function newHeader(billtype: number) {
  return {
    /** 0 until the bill is saved. */
    billid: 0,
    billtype,
    status: BillStatus.Draft as number,
    remark: '',
    erp_bill_inc_id: '',
    addr: '',
    phone: '',
    zipcode: '',
    provinceid: '',
    cityid: '',
    distictid: '',
    streetid: '',
    contactor: '',
    contactorid: '',
  }
}

type Texts<K extends string> = Partial<Record<K, string>>
type Numbers<K extends string> = Partial<Record<K, number>>

/**
 * The header of every kind of bill; each kind uses some of the fields. Further fields that the server sends
 * go back to it unchanged. An id of 0 means none; dates are "yyyy-MM-dd".
 */
export interface BillHeader extends ReturnType<typeof newHeader>,
  // Identity
  Texts<'billcode' | 'billdate'>,
  Numbers<'fromsys' | 'print_count' | 'online'>,
  // Dealer, handler, stores
  Numbers<'did' | 'did3' | 'cid' | 'soutid' | 'sinid' | 'sid'>,
  Texts<'dfullname' | 'dfullname3' | 'address_d' | 'cfullname' | 'soutfullname' | 'sinfullname' | 'sfullname'>,
  // Payment
  Numbers<'aid1' | 'money1' | 'aid2' | 'money2' | 'money3' | 'faid' | 'fmoney'>,
  Texts<'afullname1' | 'afullname2' | 'fafullname'>,
  // Totals
  Numbers<'qty' | 'outqty' | 'inqty' | 'totalmoney' | 'discountmoney' | 'discountmoney1' | 'taxmoney' | 'taxedmoney'
  | 'billmoney' | 'discount' | 'tax' | 'cutofftaxedmoney' | 'cutoffmoney' | 'summoney' | 'offsetinqty' | 'offsetoutqty'>,
  // Fees
  Numbers<'feemoney' | 'feeaid' | 'afmoney'>,
  Texts<'feeaccountname' | 'feeafullname'>,
  // Arrears
  Numbers<'oldarap' | 'oldprearap' | 'creditlimit' | 'billarap' | 'newarap' | 'newprearap' | 'artotal' | 'aptotal'>,
  // What an order has still to deliver or receive, and when
  Texts<'outstockdate' | 'instockdate'>,
  Numbers<'postedoutqty' | 'postedinqty' | 'canpostedoutqty' | 'canpostedinqty'>,
  // Links and settlement
  Numbers<'frombillid' | 'orderbillid' | 'orderbilltype' | 'isreturn'
  | 'jremain' | 'jtotal' | 'ifsettled' | 'jremain_account' | 'jtotal_account' | 'ifsettled_account'>,
  Texts<'frombillcode' | 'frombillidbillcode' | 'orderbillcode'>,
  // Refusals in spite of which the operator has gone on
  Numbers<'lowsalepricecontinue' | 'lowdiscountcontinue' | 'salepricecontinue' | 'zeropricecontinue'> {
  profileid?: number | string
  /** 0: the seller bears the fees. Returns say `true` where sales say 1. */
  feecarrier?: number | boolean
  feelist?: object[]
  /** The attachments as the page keeps them, and as the server stores them: JSON text. */
  attachmentList?: Attachment[]
  attachment?: string
}

/** A header with the named fields there. */
export type HeaderWith<K extends keyof BillHeader> = BillHeader & Required<Pick<BillHeader, K>>

/** The fields whose defaults are meant for new bills only: they come from the day, the operator and the company. */
const newBillFields = new Set<string>([
  'billdate', 'cid', 'cfullname', 'soutid', 'soutfullname', 'sinid', 'sinfullname', 'sid', 'sfullname',
  'tax', 'feecarrier', 'artotal', 'aptotal',
] satisfies (keyof BillHeader)[])

/**
 * Fills fields that are missing in a header, or null, with their defaults; 0 and empty texts stay. A stored bill
 * without a handler or a store stays without: otherwise an operator who opens and saves it would put in their own.
 */
export function completeHeader<Header extends object>(defaults: Header, came: Partial<BillHeader>): Header {
  const filled = Object.entries(defaults).filter(([field]) => !came.billid || !newBillFields.has(field))
  const header = Object.fromEntries(filled)
  const given = Object.entries(came).filter(([field, value]) => value != null || !(field in header))
  return { ...header, ...Object.fromEntries(given) } as Header
}
