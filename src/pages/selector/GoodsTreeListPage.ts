import type { Row } from '@/base/BasePage'
import { FreshList } from '@/base/FreshList'
import type { ListQuery, ListReply } from '@/base/ListStore'
import { readScans } from '@/base/scans'
import { getSkuKey, type SkuIds } from '@/core/bills/skuKey'
import { config } from '@/core/config'
import { ALL_GOODS } from '@/core/categoryConditions'
import type { PageQuery } from '@/platform/pages'
import { isApiResult } from '@/services/ApiResult'
import { goodsService } from '@/services/goodsService'
import type { GoodsChoice, ListedGoods } from './goodsChoice'

interface GoodsCategoryNode {
  id: number | string
  tnode: string
  fullname: string
  level: number
  children?: GoodsCategoryNode[]
  _expand?: boolean
}

/** A list of products beside the tree of their categories. The chosen quantities survive every new query. */
export class GoodsTreeListPage<T extends ListedGoods = ListedGoods> extends FreshList<T> {
  /** The chosen products, units and variants by their `skuKey`, in the order in which they were chosen. */
  selectedGoodsIndexes = new Map<string, GoodsChoice>()
  cateGorySelectedTnode = ALL_GOODS
  /** The root of the tree. Its direct children are always listed. */
  private categories?: GoodsCategoryNode
  treeFailed = false
  /** Which fields of a product the company uses: code, specification, model. */
  showCode = true
  specEnable = false
  patternEnable = false
  /** The company also sells in an online shop. */
  enableMall = false
  /** Id of the product just created from this page, until a reply lists it; -1 for none. */
  quickAddGoodsId: number | string = -1
  /** The code by which the page searched for the created product. The operator didn't type it, so choosing a category clears it. */
  private createdCode = ''
  private endScans?: () => void
  override reportparam: Row = { pagerow: 20, pagenumber: 0, pagetype: 'erp', parid: 0 }
  override conditionparam: Row = this.getDefaultConditionParam()

  override getDefaultConditionParam(): Row {
    return { parid: 0, pnode: ALL_GOODS, sid: 0, sfullname: '' }
  }

  override onLoad(query?: PageQuery) {
    super.onLoad(query)
    this.initPageData()
  }

  initPageData() {
    void this.getGoodsTree()
  }

  override getParam() {
    Object.assign(this.conditionparam, this._request_params)
    this.initConfigParam()
  }

  initConfigParam() {
    const { b2b_has, b2c_has } = config.getCurentUser().Company ?? {}
    const { g_guige_enable, g_xinghao_enable, AllowNegativeStockOrder } = config.getErpCfg()
    this.enableMall = Boolean(b2b_has || b2c_has)
    this.specEnable = Boolean(g_guige_enable)
    this.patternEnable = Boolean(g_xinghao_enable)
    this.conditionparam.noshownegtive = !AllowNegativeStockOrder
  }

  // The categories

  async getGoodsTree() {
    this.treeFailed = false
    try {
      const { data } = await this.latest('tree', goodsService.getGoodsTree<GoodsCategoryNode | undefined>())
      this.categories = data
    }
    catch (error) {
      if (!isApiResult(error)) throw error
      // The products can be listed without the categories, whose column offers to try again.
      this.treeFailed = true
    }
  }

  /** The visible categories, from top to bottom. */
  get cateGoryList(): GoodsCategoryNode[] {
    const open = (nodes: GoodsCategoryNode[] = []): GoodsCategoryNode[] =>
      nodes.flatMap(node => node._expand ? [node, ...open(node.children)] : [node])
    return this.categories ? [this.categories, ...open(this.categories.children)] : []
  }

  onTreeItemClick(node: GoodsCategoryNode) {
    this.cateGorySelectedTnode = node.tnode
    if (this.conditionparam.searchkey === this.createdCode) this.conditionparam.searchkey = ''
    if (node !== this.categories && node.children?.length) {
      if (node._expand) collapse(node)
      else node._expand = true
    }
    this.doQueryCateGory(node)
  }

  doQueryCateGory({ id, tnode }: Pick<GoodsCategoryNode, 'id' | 'tnode'>) {
    this.reportparam.parid = id
    Object.assign(this.conditionparam, { parid: id, pnode: tnode })
    this.doQuery()
  }

  // The products

  override onShow() {
    super.onShow()
    this.endScans = readScans(this, this.searchCode)
  }

  override onHide() {
    super.onHide()
    this.endScans?.()
  }

  /** Searches for a scanned code instead of the text that was searched before. */
  protected searchCode(code: string) {
    this.conditionparam.searchkey = code.trim()
    this.doQuery()
  }

  getSkuKey(record: SkuIds): string {
    return getSkuKey(record)
  }

  /** A product that comes without a store belongs to the store that was asked for. */
  override dataHandler(reply: ListReply<T>, { conditionparam }: ListQuery): ListReply<T> {
    for (const goods of reply.datasource ?? []) {
      const store = { sid: goods.sid || conditionparam.sid, sfullname: goods.sfullname || conditionparam.sfullname }
      for (const record of [goods, ...goods.skus ?? []]) {
        Object.assign(record, store)
        this.restoreChoice(record)
      }
    }
    return reply
  }

  /** Gives a newly listed record the quantity that was chosen for it before. */
  protected restoreChoice(record: GoodsChoice) {
    record.skuKey = this.getSkuKey(record)
    record.inputqty = this.selectedGoodsIndexes.get(record.skuKey)?.inputqty ?? 0
  }

  // The filter drawer

  get onlyInStock(): boolean {
    return Boolean(this.conditionparam.noshownegtive)
  }

  /** The list may lack products because they are out of stock. */
  get lacksUnstocked(): boolean {
    return this.onlyInStock && this.datasource.every(({ realqty }) => Number(realqty) > 0)
  }

  onShowNegtiveChanged(onlyInStock: boolean) {
    Object.assign(this.conditionparam, { noshownegtive: onlyInStock, shownegative: !onlyInStock })
  }

  override onFilterClear() {
    this.conditionparam = this.getDefaultConditionParam()
    this.reportparam.parid = 0
    this.cateGorySelectedTnode = ALL_GOODS
    this.initConfigParam()
    this.onFilterConfirm()
  }

  // New products

  override get firstStep() {
    return { text: '新增商品', take: () => this.onAddClick() }
  }

  onAddClick() {
    this.openView('goodseditor')
  }

  override onPageResult(result: unknown, viewname: string) {
    super.onPageResult(result, viewname)
    if (viewname !== 'goodseditor') return
    const { data, code } = (result ?? {}) as { data?: { gid?: number | string }, code?: string }
    this.quickAddGoodsId = data?.gid ?? this.quickAddGoodsId
    if (code) this.findCreated(code)
    else this.doQuery()
  }

  /** Searches for the created product alone: in all categories, and though it has no stock yet. */
  private findCreated(code: string) {
    this.createdCode = code
    const { noshownegtive, shownegative } = this.conditionparam
    Object.assign(this.conditionparam, { searchkey: code, haveshelves: false, noshownegtive: false, shownegative: true })
    this.cateGorySelectedTnode = ALL_GOODS
    this.doQueryCateGory({ id: 0, tnode: ALL_GOODS })
    // The query has its own copy of the conditions: from the next one on the operator's stock filter holds again.
    Object.assign(this.conditionparam, { noshownegtive, shownegative })
  }

  // Leaving

  /** Leaving drops the chosen products, so the operator is asked first. */
  override async onBackClick() {
    if (this.selectedGoodsIndexes.size && !await this.showConfirm('', '已选商品不会保留，确定退出吗?')) return
    super.onBackClick()
  }

  override onBackPress(): boolean {
    if (!super.onBackPress() && !this.holdsBackKey()) void this.onBackClick()
    return true
  }

  /** Lets a derived page close its own popup on the back key. True if one was open. */
  protected holdsBackKey(): boolean {
    return false
  }
}

/** Also closes all categories below, so that the category opens with its direct children only. */
function collapse(node: GoodsCategoryNode) {
  node._expand = false
  node.children?.forEach(collapse)
}
