import type { Row } from '@/base/BasePage'
import { FreshList } from '@/base/FreshList'
import type { ListQuery, ListReply } from '@/base/ListStore'
import { readScans } from '@/base/scans'
import { getSkuKey, type SkuIds } from '@/core/bills/skuKey'
import { config } from '@/core/config'
import { ALL_GOODS } from '@/core/goodsClasses'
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

/** A list of goods beside the tree of their categories. What is chosen there outlives every new query. */
export class GoodsTreeListPage<T extends ListedGoods = ListedGoods> extends FreshList<T> {
  /** What has a quantity, by its key and in the order of choosing. */
  selectedGoodsIndexes = new Map<string, GoodsChoice>()
  cateGorySelectedTnode = ALL_GOODS
  /** The top of the tree: its children always show. */
  private categories?: GoodsCategoryNode
  treeFailed = false
  /** Which of their fields the company uses. */
  showCode = true
  specEnable = false
  patternEnable = false
  /** The company sells in an online shop too. */
  enableMall = false
  /** Goods just created here, until a reply lists them; -1 for none. */
  quickAddGoodsId: number | string = -1
  /** By which the page itself searched for them. The operator, who did not, wants all goods of the next category. */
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
      // The list works without; the column offers another try.
      this.treeFailed = true
    }
  }

  /** The categories in sight, from top to bottom. */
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

  // The goods

  override onShow() {
    super.onShow()
    this.endScans = readScans(this, this.searchCode)
  }

  override onHide() {
    super.onHide()
    this.endScans?.()
  }

  /** In the place of whatever was searched before. */
  private searchCode(code: string) {
    this.conditionparam.searchkey = code.trim()
    this.doQuery()
  }

  getSkuKey(record: SkuIds): string {
    return getSkuKey(record)
  }

  /** Goods without a store of their own are those of the store asked for. */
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

  /** Whatever a new query lists shows the quantity chosen before. */
  protected restoreChoice(record: GoodsChoice) {
    record.skuKey = this.getSkuKey(record)
    record.inputqty = this.selectedGoodsIndexes.get(record.skuKey)?.inputqty ?? 0
  }

  // The filter drawer

  /** Only goods that there are. */
  get onlyInStock(): boolean {
    return Boolean(this.conditionparam.noshownegtive)
  }

  /** There may be more goods than all that are listed. */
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

  // New goods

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

  /** Whatever was searched or filtered before, and though there are none of them yet. */
  private findCreated(code: string) {
    this.createdCode = code
    const { noshownegtive, shownegative } = this.conditionparam
    Object.assign(this.conditionparam, { searchkey: code, haveshelves: false, noshownegtive: false, shownegative: true })
    this.cateGorySelectedTnode = ALL_GOODS
    this.doQueryCateGory({ id: 0, tnode: ALL_GOODS })
    // The next search is for goods to be had again.
    Object.assign(this.conditionparam, { noshownegtive, shownegative })
  }

  // Left

  /** What was chosen goes only with the operator's consent. */
  override async onBackClick() {
    if (this.selectedGoodsIndexes.size && !await this.showConfirm('', '已选商品不会保留，确定退出吗?')) return
    super.onBackClick()
  }

  override onBackPress(): boolean {
    if (!super.onBackPress() && !this.holdsBackKey()) void this.onBackClick()
    return true
  }

  /** A popup of the page's own takes the back key. */
  protected holdsBackKey(): boolean {
    return false
  }
}

/** Opened again, a category shows its direct children alone. */
function collapse(node: GoodsCategoryNode) {
  node._expand = false
  node.children?.forEach(collapse)
}
