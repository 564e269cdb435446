import type { Row } from '@/base/BasePage'

/** The default conditions of a search for a bill's products. The bill adds its own. */
export const goodsConditions = (): Row => ({
  pnode: '00000', parid: '0', dirfullname: '全部商品', searchkey: '', baseunit: false, haveshelves: false,
  showtree: false, root: '00000', onlyshowscoped: false, sid: '', sfullname: '默认仓库', did: 0, billtype: '',
  needextends: true, nodeals: false, showqty: true, showsku: true, searchserial: false, shownegativecheck: false,
  shownegative: true, showrecursive: false, inoutflag: 1, stockid: 0, pagetype: 'erp', showstop: false,
  getmultqty: false, getsku: true, getprice: true, noshownegtive: true, selectcount: 0, key: '', keywords: '',
})
