import type { GoodsInfo } from '../GoodsRecord'

/** The record of a new product. The service expects all these fields, also those that only its other clients use. */
export const newGoodsInfo = (): GoodsInfo => ({
  parentfullname: '', gid: 0, brandid: 0, barcode: '', brandfullname: '', barcode_style: '', batchno: 0, batchwarndays: '',
  code: '', createtime: '', dscrpt: '', easycode: '', flag: 0, fullname: '', hasgoodsext: 0, ifzz: 0, isextend: 0, isnew: 0,
  ispackage: 0, isparent: 0, ispromotion: 0, isputon: 1, isrecommand: 0, isserial: 0, issys: 0, memo: '', modifytime: '',
  orderflag: 0, origin: '', parentid: 0, pattern: '', pnode: '', preparentid: 0, pricegroup: 0, profileid: 0, shelflife: 0,
  shelflifetype: 0, sonno: 0, spec: '', stage: 0, supplier: 0, suppliername: '', tag: 0, tnode: '', totalsons: 0,
  totalsons_dir: 0, uf1: '', uf2: '', uf3: '', uf4: '', uf5: '', ufullname: '', url: '', usedcount: 0, usedeal1: 0,
  usedeal2: 0, usedeal3: 0, usemultiunit: 0, initqty: 0, disablebarcoderepet: false,
} as GoodsInfo)
