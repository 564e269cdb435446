import { RecordPageBase } from '@/base/RecordPageBase'
import { config } from '@/core/config'
import type { PageQuery } from '@/platform/pages'
import { baseinfoService } from '@/services/baseinfoService'
import { type GoodsSku, type OpeningStockEntry, type TypedNumber, unionKey } from './GoodsRecord'

interface Store { sid: number, fullname: string }

type OpeningRow = Omit<OpeningStockEntry, 'qty' | 'initmoney'>

/** The opening stock of a product in each store, variant by variant. The product's editor stores it with the product. */
export class QtyBeginPeriod extends RecordPageBase {
  override title = '期初编辑'
  storedatas: OpeningRow[] = []
  /** The quantity typed in the dialog that fills all rows. */
  allqty: TypedNumber = 0
  /** The dialog is open. */
  storedia = false

  /** The unit in which the quantities are. */
  get unit(): string {
    return this._request_params.ufullname ?? ''
  }

  protected override get input() {
    return this.storedatas
  }

  override onLoad(query?: PageQuery) {
    super.onLoad(query)
    void this.loadRecord(() => baseinfoService.getList<Store[]>('qx.erp.bll.bas.store.getallList', { isparent: 0 }), this.take)
  }

  /** Opening stock of variants and stores that no longer exist is left out. */
  private take(stores: Store[]) {
    const { initstock = [], skus = [{ deal1name: '', deal2name: '' }] } = this._request_params as { initstock?: OpeningStockEntry[], skus?: GoodsSku[] }
    const before = new Map(initstock.map(entry => [unionKey(entry.sid, entry), entry.qty]))
    this.storedatas = stores.flatMap(({ sid, fullname: sfullname }) => skus.map(({ deal1name, deal2name }) => {
      const unionkey = unionKey(sid, { deal1name, deal2name })
      return { unionkey, sid, sfullname, deal1name, deal2name, initqty: before.get(unionkey) ?? 0 }
    }))
  }

  /** The row's colour and size. Stock without a colour has a name for that: unnamed, it would look like the sum of the others. */
  traitsOf({ deal1name, deal2name }: OpeningRow): string[] {
    const { usedeal1, usedeal2 } = this._request_params
    const { Deal1Name, Deal2Name } = config.getErpCfg()
    return [deal1name || usedeal1 && `未分${Deal1Name ?? ''}`, deal2name || usedeal2 && `未分${Deal2Name ?? ''}`].filter(Boolean)
  }

  typeQty(row: OpeningRow) {
    const about = [row.sfullname, ...this.traitsOf(row)].join(' ')
    this.openKeyboard({ label: '期初数量', about, type: 'qty', notNull: true }, row, 'initqty')
  }

  changesure() {
    const initqty = Number(this.allqty)
    if (!(initqty >= 0)) return this.showMessage('期初数量必须大于等于0')
    for (const row of this.storedatas) row.initqty = initqty
    this.storedia = false
  }

  save() {
    return this.exclusive('save', async () => this.finish({ data: this.storedatas }))
  }
}
