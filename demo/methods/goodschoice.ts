import { Ledger } from '../books/ledger'
import type { Fields } from '../fields'
import { kinds } from '../kinds'
import { askedFor, goodsRows, scannedRows } from '../kinds/goodsrows'
import { classTree, wantedRecords } from '../kinds/lists'
import { listQuery, pageOf } from '../listing'
import type { Methods } from '../method'
import { billKinds } from '../records/bills'
import type { Goods } from '../records/goods'

/** Whether only products in stock are listed. A bill that brings goods in lists the others too, unless the operator hides them. */
const onlyInStock = ({ noshownegtive, shownegative, billtype }: Fields) =>
  noshownegtive === true && (shownegative === false || billKinds[Number(billtype)]?.shelf !== 1)

/** The lists from which products are chosen for a bill, each with its stock and its price on that bill. */
export const goodsChoiceMethods: Methods = {
  'qx.erp.bll.bas.goods.getgoodstree': ({ company }) => classTree(kinds.goods, company),

  'qx.erp.bll.bas.goods.searchgoodswithfullinfo'(call) {
    const { company, data } = call
    const query = listQuery(data)
    const ledger = new Ledger(company)
    const asked = askedFor(query.condition)
    const rows = wantedRecords(kinds.goods, company, query).filter(({ gid }) => !onlyInStock(query.condition) || ledger.stock({ gid }, asked.sid).shelf > 0)
    const { datasource, rowcount } = pageOf(rows, query)
    return { datasource: goodsRows(datasource as unknown as Goods[], call, { ...asked, ledger }), rowcount }
  },

  /** Each variant is a row of its own, in the base unit. */
  'qx.erp.bll.bas.goods.searchgoodsskuforapp'(call) {
    const query = listQuery(call.data)
    const goods = wantedRecords(kinds.goods, call.company, query) as unknown as Goods[]
    const rows = goodsRows(goods, call, askedFor(query.condition)).flatMap((row): Fields[] => {
      const base = (row.unitlist as Fields[]).find(({ unittype }) => unittype === 1)
      return (row.skus as Fields[]).filter(({ uid }) => uid === base?.uid).map(sku => ({ ...row, ...sku, skus: undefined }))
    })
    return pageOf(rows.filter(({ realqty }) => !onlyInStock(query.condition) || Number(realqty) > 0), query)
  },

  'qx.erp.bll.bas.goods.searchgoodsbybarcodes': scannedRows,
}
