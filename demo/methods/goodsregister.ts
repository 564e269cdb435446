/*
 * Looks up a barcode in a small fixed table and hands out the shared list of goods tags. Neither
 * answer depends on the calling company.
 */
import { text } from '../fields'
import type { Methods } from '../method'
import { goodsTags } from '../records/goods'

/** Stands in for the public register of barcodes: name | origin | specification | remark. */
const register = new Map([
  ['6901234567892', '不锈钢保温杯 | 浙江永康 | 500ml | 316内胆'],
  ['6920000000012', '碱性电池5号 | 福建南平 | 4粒装 | '],
  ['6930000000011', '实木衣架 | 广西桂林 | 10只装 | 加厚防滑'],
])

export const goodsRegisterMethods: Methods = {
  'qx.erp.bll.bas.goods.GetOneByBarCode'({ data }) {
    const entry = register.get(text(data.barcode).trim())
    if (!entry) return { success: false }
    // An empty remark still gives a fourth part: '4粒装 | ' splits into '4粒装' and ''.
    const [goods_name, ycg, spec, note] = entry.split(' | ')
    return { success: true, goods_name, ycg, spec, note, img: '' }
  },

  'qx.erp.bll.bas.basgoodstags.getcanusedatalist': () => ({ datasource: goodsTags }),
}
