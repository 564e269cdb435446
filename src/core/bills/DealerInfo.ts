import type { BillHeader } from './BillHeader'

/** A chosen customer or supplier. */
export interface DealerInfo {
  did?: number
  fullname?: string
  /** 1 for customers, 2 for suppliers. */
  groupid?: number
  provinceid?: string
  cityid?: string
  distictid?: string
  streetid?: string
  zipcode?: string
  c_address_d?: string
  c_mobile?: string
  c_name?: string
  contactorid?: string
  /** The dealer's default store. */
  sid?: number
  sfullname?: string
}

/** The fields of a bill that come from its dealer, besides the id. Missing values clear those of the dealer before. */
export function dealerFields(dealer: DealerInfo): Partial<BillHeader> {
  return {
    dfullname: dealer.fullname ?? '',
    provinceid: dealer.provinceid ?? '',
    cityid: dealer.cityid ?? '',
    distictid: dealer.distictid ?? '',
    streetid: dealer.streetid ?? '',
    zipcode: dealer.zipcode ?? '',
    addr: dealer.c_address_d ?? '',
    phone: dealer.c_mobile ?? '',
    contactor: dealer.c_name ?? '',
    contactorid: dealer.contactorid ?? '',
  }
}
