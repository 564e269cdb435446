import type { EditorPageBase } from '@/base/EditorPageBase'
import { fixQty } from '@/core/formatter'
import { sameValue } from '../attributes/records'
import { type AttributeValue, type GoodsInfo, type GoodsSku, type OpeningStockEntry, unionKey } from '../GoodsRecord'

/** What the attribute chooser hands back: single values, or groups of them. */
interface AttributeChoice {
  dealList?: AttributeValue[]
  dealGroupList?: { details?: AttributeValue[] }[]
}

type OpeningRow = Omit<OpeningStockEntry, 'qty' | 'initmoney' | 'initqty'> & { initqty: number | string }

export const namesOf = (values: AttributeValue[]) => values.map(({ fullname }) => fullname)

/** Every value of the first attribute combined with every value of the second. */
export function skusOf(deal1names: string[], deal2names: string[]): GoodsSku[] {
  const orNone = (names: string[]) => names.length ? names : ['']
  return orNone(deal1names).flatMap(deal1name => orNone(deal2names).map(deal2name => ({ deal1name, deal2name })))
}

/** The attribute values of the product in the editor, and the opening stock of the variants that they make. */
export class GoodsVariants {
  attr1datas: AttributeValue[] = []
  /** The values of the second attribute can't be changed here, and are only sent back. */
  attr2datas: AttributeValue[] = []
  initstock: OpeningStockEntry[] = []

  /** The field for a new value is open. */
  isaddinp1 = false
  /** The text in that field. */
  deal1addvalue = ''

  constructor(private readonly page: EditorPageBase<GoodsInfo>) {}

  // Values of the first attribute

  onDeal1Typed() {
    const fullname = this.deal1addvalue.trim()
    if (!fullname || sameValue(this.attr1datas, { fullname })) return
    this.attr1datas.unshift({ fullname })
    this.deal1addvalue = ''
    this.isaddinp1 = false
  }

  remove(value: AttributeValue) {
    this.attr1datas = this.attr1datas.filter(other => other !== value)
  }

  openChooser() {
    this.page.openView('goodsnewattr', {
      deal1s: this.attr1datas,
      deal2s: this.attr2datas,
      onRenamed: (before: AttributeValue, { fullname }: AttributeValue) => {
        const value = sameValue(this.attr1datas, before)
        // The new name is stored already, so it is no unsaved change of this page.
        if (value) this.page.fill(() => this.rename(value, fullname))
      },
    })
  }

  /**
   * Follows a value that was renamed elsewhere. Saved under its old name it would become a second value, and the
   * opening stock, which names its variant, would belong to none.
   */
  private rename(value: AttributeValue, fullname: string) {
    for (const entry of this.initstock) {
      if (entry.deal1name !== value.fullname) continue
      entry.deal1name = fullname
      entry.unionkey = unionKey(entry.sid, entry)
    }
    value.fullname = fullname
    this.attr1datas = this.attr1datas.filter(other => other === value || other.fullname !== fullname)
  }

  /** Adds the chosen values that the product doesn't have yet. Its other values stay, even if they were not chosen. */
  onChosen({ dealList = [], dealGroupList = [] }: AttributeChoice) {
    const chosen = dealList.length ? dealList : dealGroupList.flatMap(({ details = [] }) => details)
    if (!dealList.length && !dealGroupList.length) return
    for (const value of chosen) {
      const known = sameValue(this.attr1datas, value)
      if (!known) this.attr1datas.push(value)
      else if (known.fullname !== value.fullname) this.rename(known, value.fullname)
    }
  }

  // Opening stock

  /** The opening stock of all stores and variants, in base units. */
  get openingQty(): number {
    return fixQty(this.initstock.reduce((sum, { qty }) => sum + Number(qty), 0))
  }

  openOpeningStock(ufullname: string) {
    const [deal1names, deal2names] = [namesOf(this.attr1datas), namesOf(this.attr2datas)]
    // Opening stock that was entered before the product had colours or sizes belongs to none of them: it gets a row of its own.
    const withNone = (names: string[], field: keyof GoodsSku) => names.length && this.initstock.some(entry => !entry[field]) ? [...names, ''] : names
    this.page.openView('qtybeginperiod', {
      initstock: this.initstock,
      usedeal1: deal1names.length > 0,
      usedeal2: deal2names.length > 0,
      skus: skusOf(withNone(deal1names, 'deal1name'), withNone(deal2names, 'deal2name')),
      ufullname,
    })
  }

  onOpeningStock(rows: OpeningRow[]) {
    this.initstock = rows.filter(({ initqty }) => Number(initqty) > 0)
      .map(({ sid, sfullname, initqty, deal1name, deal2name, unionkey }) =>
        ({ sid, sfullname, initqty: Number(initqty), deal1name, deal2name, unionkey, initmoney: null, qty: Number(initqty) }))
    this.page.values.initqty = this.openingQty
  }
}
