/*
 * Lists the stock limits of goods and saves them. A limit belongs to one combination of goods, two
 * variant ids and a store id. The list shows only limits with the store id -1, while saving
 * replaces the record of the same combination, so there is at most one for each.
 */
import { adjustStock } from '../bills/adjusting'
import { Ledger } from '../books/ledger'
import { text } from '../fields'
import { listQuery, pageOf } from '../listing'
import { needEnable, needView, type Methods } from '../method'
import { nextId } from '../records/base'
import { pictureOf } from '../records/goods'
import type { StockLimit } from '../records/stocklimits'
import { stockedGoods } from '../reports/stocks'

const limits = 'qx.erp.bll.cfg.stocklimitsettings'

/**
 * Blank means no limit and stays '', while '0' becomes the limit 0. Text such as 'abc' becomes
 * NaN, which is refused before saving.
 */
const limitOf = (value: unknown): number | '' => text(value).trim() === '' ? '' : Number(value)

export const stockMethods: Methods = {
  'qx.erp.bll.bill.billbllmanager.stockcheckwithsinglegood': adjustStock,

  [`${limits}.getlist`](call) {
    needView(call, 2530)
    const { company, data } = call
    const query = listQuery(data)
    const ledger = new Ledger(company)
    // Goods give one row for each of their variants, whether or not a limit was saved.
    const rows = [...stockedGoods(call, query, ledger).values()].flatMap(goods => ledger.variantsOf(goods).map((variant) => {
      const { deal1id, deal1name, deal2id, deal2name } = variant
      const known = company.stocklimits.find(row => row.gid === goods.gid && row.deal1id === deal1id && row.deal2id === deal2id && row.sid === -1)
      const unit = goods.units[0]!
      // The id 0 marks a row without a saved limit; its two limits are then empty.
      return {
        gid: goods.gid, gfullname: goods.fullname, gcode: goods.code, imgurl: pictureOf(goods), deal1id, deal1name, deal2id, deal2name,
        unitname: unit.ufullname, unitrate: unit.unitrate, id: known?.id ?? 0, sid: -1, upperlimit: known?.upperlimit ?? '', lowerlimit: known?.lowerlimit ?? '',
      }
    }))
    return pageOf(rows, query)
  },

  [`${limits}.checkandsavestocklimit`](call) {
    needEnable(call, 2530)
    const { company, data } = call
    const [gid, deal1id, deal2id, sid] = [data.gid, data.deal1id, data.deal2id, data.sid].map(Number) as [number, number, number, number]
    const [upperlimit, lowerlimit] = [limitOf(data.upperlimit), limitOf(data.lowerlimit)]
    if (!company.goods.some(row => row.gid === gid && !row.isparent)) return { success: false, msg: '商品不存在或已被删除' }
    // A store id of -1 passes. With 0 or no number, nothing is saved and the client gets back the
    // message it sent.
    if (!sid) return { success: false, msg: text(data.msg) }
    // Written as a negation so that NaN is refused along with negative numbers.
    if ([upperlimit, lowerlimit].some(limit => limit !== '' && !(limit >= 0))) return { success: false, msg: '请输入正确的库存数量' }
    // Compared only if both are given, so either limit can stand alone. Equal limits are accepted.
    if (upperlimit !== '' && lowerlimit !== '' && upperlimit < lowerlimit) return { success: false, msg: '库存上限不能小于库存下限' }
    const same = (row: StockLimit) => row.gid === gid && row.deal1id === deal1id && row.deal2id === deal2id && row.sid === sid
    // Saving again keeps the id of the earlier record; only a new combination gets the next one.
    const id = company.stocklimits.find(same)?.id ?? nextId(company.stocklimits, row => row.id)
    // The old record is left out and the new one added at the end. A missing or zero unitrate
    // becomes 1.
    company.stocklimits = [...company.stocklimits.filter(row => !same(row)), { id, gid, deal1id, deal2id, sid, unitrate: Number(data.unitrate) || 1, upperlimit, lowerlimit }]
    return { success: true }
  },
}
