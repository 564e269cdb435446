/*
 * Defines stores for the code that lists and stores records of all kinds, and keeps a store from
 * being deleted while the ledger still holds a product in it.
 */
import { Ledger } from '../books/ledger'
import { TOP } from '../records/base'
import { store, type Store } from '../records/stores'
import type { Kind } from './kind'

export const stores: Kind<Store> = {
  title: '仓库', key: 'sid', power: 60, chosenfor: [], root: TOP, codePrefix: '',
  rows: company => company.stores,
  blank: () => store(0, ''),
  searchTexts: row => [row.dutyofficer, row.tel],
  view: rows => rows.map(row => ({ ...row })),
  undeletable(row, company) {
    // Deleted stores have `flag` set and don't count as remaining.
    if (company.stores.every(store => store === row || store.flag)) return '至少要保留一个仓库'
    const ledger = new Ledger(company)
    return company.goods.some(({ gid }) => ledger.holds({ gid }, row.sid)) && `“${row.fullname}”还有库存，不能删除`
  },
}
