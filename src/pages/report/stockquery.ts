/*
 * Lists the stock of products, with a drawer for store and categories. The store waits in filter
 * and the categories in gfull until takeFilter carries both into the conditions. Because gfull
 * stands apart from the filter, clearing the drawer has to empty it separately. Rows get a flag
 * for their details as they arrive, which a click then flips.
 */
import type { Row } from '@/base/BasePage'
import type { ListQuery, ListReply } from '@/base/ListStore'
import { conditionOf, ReportBase } from './ReportBase'

interface StockQueryRow {
  gid: number
  gfullname: string
  gcode: string
  d1fullname?: string
  d2fullname?: string
  imgurl?: string
  realqty: number
  costprice: number | string
  costmoney: number | string
  ufullname: string
  spec?: string
  pattern?: string
  origin?: string
  barcode?: string
  volume?: number
  weight?: number
  /** The row shows its details. */
  infoShow?: boolean
}

/** Colour and size, which tell the variants of a product apart. */
export const variantOf = ({ d1fullname, d2fullname }: Partial<StockQueryRow>) => [d1fullname, d2fullname].filter(Boolean).join(' - ')
/**
 * Empty parts drop out with their dash: '雨衣', '红' and 'L' give '雨衣 - 红 - L', while a product
 * without variants shows its name alone.
 */
export const variantName = (row: Partial<StockQueryRow>) => [row.gfullname, variantOf(row)].filter(Boolean).join(' - ')

/** The company's stock of each product, and what it is worth. */
export class StockQuery extends ReportBase<StockQueryRow> {
  override pageId = 'stock_select'
  override readonly resetKeepsRest = true
  override readonly firstSort = 'asc'
  override sorts = {
    sortK: { text: '库存', field: 'realqty', lit: 'desc' as const },
    sortJ: { text: '金额', field: 'costmoney', lit: 'desc' as const },
  }

  override filter: Row = this.getDefaultFilter()
  /** The chosen product categories as the selector gave them. It gets their ticks back when it opens again. */
  gfull: Row = this.noCategories()
  override conditionparam: Row = {
    sid: '', gid: '', gnode: '', sfullname: '', gfullname: '', pnode: '', keywords: '', parid: '0',
    shownotused: false, showqtytype: '-1', showstopstatus: '2', showstop: '2',
  }

  /**
   * Makes a new object and a new allinData each time, so that a cleared choice shares nothing with
   * the one before.
   */
  private noCategories(): Row {
    return { parentid: 0, parentfullname: '', parenttnode: '', allinData: [] }
  }

  override getDefaultFilter(): Row {
    return { sid: '-1' }
  }

  override getDefaultConditionParam(): Row {
    return { gid: '', gnode: '', sid: '', gfullname: '', keywords: '', shownotused: false }
  }

  /**
   * The selector's names differ from those of the query: parentid '3,4' becomes gid '3,4', and
   * parenttnode becomes gnode. Without a choice gid is the number 0.
   */
  override takeFilter() {
    const { parentid, parentfullname, parenttnode } = this.gfull
    Object.assign(this.conditionparam, { sid: conditionOf(this.filter.sid, ''), gid: parentid, gfullname: parentfullname, gnode: parenttnode })
  }

  override onFilterClear() {
    // Emptied before the inherited clearing, so that a takeFilter during it would find no old
    // category.
    this.gfull = this.noCategories()
    super.onFilterClear()
  }

  override dataHandler(reply: ListReply<StockQueryRow>, sent: ListQuery) {
    // Rows of a new reply start closed. A reply without rows is passed on as it is.
    for (const row of reply.datasource ?? []) row.infoShow = false
    return super.dataHandler(reply, sent)
  }

  onClickGoods(row: StockQueryRow) {
    row.infoShow = !row.infoShow
  }

  /**
   * The choice is written into gfull alone, so the conditions keep the old categories until
   * takeFilter runs.
   */
  chooseCategories() {
    this.openSelector('dealerclassfiy', { billType: false, bastype: 'goods', title: '商品分类', filtertype: true, allinData: this.gfull.allinData }, undefined,
      this.gfull, { parentid: 'parentid', parentfullname: 'parentfullname', parenttnode: 'parenttnode', allinData: 'allinData' })
  }
}
