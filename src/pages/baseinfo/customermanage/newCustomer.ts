import { filled } from '@/core/utils'

/** The fields that the editor shows of a customer. The record has more, and goes back to the service whole. */
export interface CustomerRecord {
  did: number
  code: string
  fullname: string
  dealertypeid: number | string
  /** The name of the level. */
  tfullname: string
  parentid: number | string | null
  parentfullname: string | null
  /** What the customer owed before the first bill, as it was typed. */
  arini: number | string
  defaultclerk: number
  cfullname: string
  default_sid: number
  sfullname: string
  memo: string
  /** Address of the photo. */
  url: string
  flag: number
  [more: string]: unknown
}

export const newCustomer = (): CustomerRecord => ({
  did: 0, code: '', fullname: '', dealertypeid: 0, tfullname: '', parentid: 0, parentfullname: '', arini: 0,
  defaultclerk: 0, cfullname: '', default_sid: 0, sfullname: '', memo: '', url: '', flag: 0, groupid: 1,
  ...filled('createtime easycode globaluserid lasttradedate modifytime tnode lfullname1 lfullname2 lfullname3 uf1 uf2 uf3 uf4 uf5', ''),
  ...filled('creditlimit customertype imgid isparent issys istraceprice lid1 lid2 lid3 preparentid profileid sonno totalsons totalsons_dir', 0),
  discount: 1, pnode: '0', salepricetype: 1, stage: 2, usedcount: 1,
})
