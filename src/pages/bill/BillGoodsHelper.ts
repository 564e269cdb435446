import { billKind } from '@/core/bills/billKinds'
import { type BillLine, unitRateOf } from '@/core/bills/BillLine'
import type { GoodsSearchRow } from '@/core/bills/GoodsSearchRow'
import { config } from '@/core/config'
import { fixQty } from '@/core/formatter'

/** The tax and the discount that new lines get on bills of one type. */
interface TaxAndDiscountInfo {
  taxenable: boolean
  /** As configured, also while tax is switched off. */
  tax: number
  discountenable: boolean
  discount: number
}

/** Maps the fields of a found product to those of a line. If two of them go to the same field, the later one wins. */
const fields = new Map<string, keyof BillLine>([
  ...([
    'gid', 'skuid', 'spec', 'origin', 'pattern', 'tnode', 'brandfullname', 'barcode', 'imgurl', 'comment',
    'uf1', 'uf2', 'uf3', 'uf4', 'uf5', 'shelflife', 'shelflifetype', 'isserial', 'serials', 'serial', 'batchs',
    'usemultiunit', 'usedeal1', 'usedeal2', 'deal1id', 'deal1name', 'deal2id', 'deal2name', 'unitlist',
    'sid', 'sfullname', 'discount', 'tax', 'retailprice', 'usaleprice', 'prebuyprice', 'costprice',
    'canuseqty', 'paperqty', 'offsetqty',
  ] as const).map(name => [name, name] as const),
  ['code', 'gcode'],
  ['gcode', 'gcode'],
  ['fullname', 'gfullname'],
  ['gfullname', 'gfullname'],
  ['batchno', 'isbatchno'],
  ['isbatchno', 'isbatchno'],
  ['uid', 'muid'],
  ['uname', 'mufullname'],
  ['unitrate', 'qtyrate'],
  ['qty', 'realqty'],
  ['realqty', 'real_qty'],
])

function lineOf(row: GoodsSearchRow): BillLine {
  const line: Record<string, unknown> = {}
  for (const [from, to] of fields) {
    if (from in row) line[to] = row[from as keyof GoodsSearchRow]
  }
  const rate = unitRate(row)
  if (rate) line.qtyrate = rate
  return Object.assign(line, {
    mqty: fixQty(Number(row.mqty) || Number(row.inputqty)),
    isgift: 0,
    remark: '',
    mprice: 0,
    mtaxedprice: 0,
    mdiscountprice: 0,
    mdiscountprice1: 0,
    totalmoney: 0,
    discountmoney1: 0,
    taxmoney: 0,
    taxedmoney: 0,
    cutoffmoney: 0,
    cutofftaxedmoney: 0,
    discountamount: 0,
  })
}

/** The rate of the row's unit, from the product's list of units. The row's own `unitrate` may belong to another unit. */
function unitRate({ uid, unitlist }: GoodsSearchRow): number | undefined {
  return uid ? unitRateOf(unitlist?.find(entry => entry.uid === uid)) : undefined
}

function settingsOf(billtype: number): TaxAndDiscountInfo {
  const group = billKind(billtype)?.taxGroup
  if (!group) return { taxenable: false, tax: 0, discountenable: false, discount: 100 }

  const cfg = config.getErpCfg()
  const [taxOn, tax, discountOn, discount] = group === 'buy'
    ? [cfg.EnableBuyTaxRate, cfg.BuyTaxRate, cfg.EnableBuyCutRate, cfg.BuyCutRate]
    : [cfg.EnableSaleTaxRate, cfg.SaleTaxRate, cfg.EnableSaleCutRate, cfg.SaleCutRate]
  return { taxenable: Boolean(taxOn), tax: tax ?? 0, discountenable: Boolean(discountOn), discount: discount || 100 }
}

export const BillGoodsHelper = {
  /** New lines of chosen products, without prices and money. */
  mapGoodsSearch: (rows: readonly GoodsSearchRow[]): BillLine[] => rows.map(lineOf),

  getTaxAndDiscountInfo: settingsOf,

  /** Whether bills of this type work with line discounts. */
  getDiscountVisible: (billtype: number) => settingsOf(billtype).discountenable,
}
