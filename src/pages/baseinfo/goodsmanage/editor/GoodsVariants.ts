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

const namesOf = (values: AttributeValue[]) => values.map(({ fullname }) => fullname)

/** Every value of the first attribute with every one of the second. */
export function skusOf(deal1names: string[], deal2names: string[]): GoodsSku[] {
  const orNone = (names: string[]) => names.length ? names : ['']
  return orNone(deal1names).flatMap(deal1name => orNone(deal2names).map(deal2name => ({ deal1name, deal2name })))
}

/** In which variants the goods in the editor comes, and how much of each there was to begin with. */
export class GoodsVariants {
  attr1datas: AttributeValue[] = []
  /** Only sent back: no control here changes them. */
  attr2datas: AttributeValue[] = []
  initstock: OpeningStockEntry[] = []

  /** The field for a new value is open, and what is typed there. */
  isaddinp1 = false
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
        // Stored already: nothing that leaving this page could lose.
        if (value) this.page.fill(() => this.rename(value, fullname))
      },
    })
  }

  /** Under its old name the goods would bring it back as a second value, and its opening stock would be nobody's. */
  private rename(value: AttributeValue, fullname: string) {
    for (const entry of this.initstock) {
      if (entry.deal1name !== value.fullname) continue
      entry.deal1name = fullname
      entry.unionkey = unionKey(entry.sid, entry)
    }
    value.fullname = fullname
    this.attr1datas = this.attr1datas.filter(other => other === value || other.fullname !== fullname)
  }

  /** Adds what is missing: values that were not marked in the chooser stay. */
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

  /** Of all stores and variants, in base units. */
  get openingQty(): number {
    return fixQty(this.initstock.reduce((sum, { qty }) => sum + Number(qty), 0))
  }

  openOpeningStock(ufullname: string) {
    const [deal1names, deal2names] = [namesOf(this.attr1datas), namesOf(this.attr2datas)]
    // Stock that was entered before the goods had colours or sizes stands there until it is given one.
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
