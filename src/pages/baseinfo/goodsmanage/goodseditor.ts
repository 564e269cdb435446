import type { Row } from '@/base/BasePage'
import { EditorPageBase } from '@/base/EditorPageBase'
import { config } from '@/core/config'
import { numberOf } from '@/core/decimals'
import { hideLoading, showLoading, showToast } from '@/platform/feedback'
import { ApiResult, isApiResult } from '@/services/ApiResult'
import { baseinfoService } from '@/services/baseinfoService'
import { goodsService } from '@/services/goodsService'
import { RecordSender } from '../RecordSender'
import { GoodsPictures } from './editor/GoodsPictures'
import { GoodsUnits } from './editor/GoodsUnits'
import { GoodsVariants } from './editor/GoodsVariants'
import { newGoodsInfo } from './editor/newGoodsInfo'
import type { GoodsInfo, GoodsRecord, GoodsTag } from './GoodsRecord'
import { pricesBelowZero } from './prices'

/** What a public register knows of a barcode. */
interface RegisterEntry {
  success?: boolean
  goods_name?: string
  /** Place of origin. */
  ycg?: string
  spec?: string
  note?: string
  img?: string
}

/** After this many proposed codes the operator has to type one. */
const MOST_PROPOSALS = 3

/** Adds a product; changes, deletes or restores one. Its units, variants and pictures have classes of their own. */
export class GoodsEditor extends EditorPageBase<GoodsInfo> {
  override bastype = 'goods'
  override primaryKey = 'gid'
  override noun = '商品'
  override values = newGoodsInfo()
  readonly units = new GoodsUnits(this)
  readonly variants = new GoodsVariants(this)
  readonly pictures = new GoodsPictures(this)
  /** The tags that can be chosen. The product may have others, which it keeps. */
  goodstags: GoodsTag[] = []
  tagsFailed = false
  /** The section with further fields is open. */
  ismore = false
  /** Takes the code that the camera reads: set by the field whose scan button was pressed. */
  private takeScan?: (code: string) => void
  /** How many codes were proposed in place of refused ones. */
  private repeatcount = 0
  private sender = new RecordSender()

  get cfg() {
    return config.getErpCfg()
  }

  protected override get input() {
    const { values, units: { goodsunit }, variants: { attr1datas, deal1addvalue, initstock }, pictures: { imglist } } = this
    return [values, goodsunit, attr1datas, deal1addvalue, initstock, imglist]
  }

  // A new product

  override getInitData() {
    const { barcode } = this._request_params
    if (barcode) {
      this.values.barcode = String(barcode)
      void this.lookUpBarcode()
    }
    void this.units.loadBaseUnit()
    void this.loadTags()
  }

  /** Fills in what a public register knows of the barcode. */
  async lookUpBarcode() {
    // The operator can go on typing meanwhile.
    showLoading('加载中..', { mask: false })
    try {
      const { data } = await this.latest('register', goodsService.getOneByBarcode<RegisterEntry | undefined>({ barcode: this.values.barcode }))
      // While the product is being saved, its record must not change.
      if (!data?.success || this.busy) return
      const { goods_name: fullname = '', ycg: origin = '', spec = '', note: memo = '', img } = data
      this.fill(() => {
        Object.assign(this.values, { fullname, origin, spec, memo })
        if (img) this.pictures.setMain(img)
      })
    }
    finally {
      hideLoading()
    }
  }

  // A stored product

  override onAfterDataLoad(data: Row) {
    const { goodsinfo, goodsunit = [], imgs, deal1s = [], deal2s = [], initstock = [] } = data as GoodsRecord
    if (!goodsinfo) throw new ApiResult('error')
    super.onAfterDataLoad(goodsinfo)
    this.units.goodsunit = goodsunit
    this.pictures.imglist = imgs?.datasource ?? []
    Object.assign(this.variants, { attr1datas: deal1s, attr2datas: deal2s, initstock })
    void this.loadTags()
  }

  // Fields

  /** Only a new product is looked up, as the answer would replace what a stored one has. */
  onBarcodeTyped() {
    if (this.pagetype !== 'add') return
    void this.lookUpBarcode()
    this.units.takeBarcode(this.values.barcode)
  }

  onBarcodeScanned(code: string) {
    this.values.barcode = code
    this.units.takeBarcode(code)
    if (this.pagetype === 'add') void this.lookUpBarcode()
  }

  openScan(take: (code: string) => void) {
    this.takeScan = take
    this.control<{ show(): void }>('scan')?.show()
  }

  onScanned(code: string) {
    this.takeScan?.(code)
  }

  onNameChanged() {
    const initials = this.latest('initials', baseinfoService.getpycode<{ pinyin?: string } | undefined>({ text: this.values.fullname }))
    // The product can be saved without its initials, too.
    this.hold(initials.then(({ data }) => this.values.easycode = data?.pinyin ?? '', () => {}))
  }

  /** The service proposes codes category by category, so another category brings another code. */
  chooseCategory() {
    this.openCategories({ title: '商品分类' }, () => this.hold(this.getNewCode({ data: { parentid: this.values.parentid } })))
  }

  chooseBrand() {
    this.openSelector('goodsbrand', {}, undefined, this.values, { brandid: 'brandid', brandfullname: 'fullname' })
  }

  toggleOnSale() {
    this.values.isputon = this.values.isputon ? 0 : 1
  }

  async loadTags() {
    this.tagsFailed = false
    try {
      const { data } = await goodsService.getCanuseDataList<GoodsTag>()
      this.goodstags = data?.datasource ?? []
    }
    catch (error) {
      if (!isApiResult(error)) throw error
      this.tagsFailed = true
    }
  }

  hasTag({ fvalue }: GoodsTag): boolean {
    return (fvalue & this.values.tag) === fvalue
  }

  toggleTag(tag: GoodsTag) {
    this.values.tag = numberOf(this.values.tag) + (this.hasTag(tag) ? -tag.fvalue : tag.fvalue)
  }

  override onPageResult(data: unknown, viewname: string) {
    super.onPageResult(data, viewname)
    if (!data) return
    if (viewname === 'goodsnewattr') this.variants.onChosen(data)
    if (viewname === 'qtybeginperiod') this.variants.onOpeningStock((data as { data: [] }).data)
  }

  // Saving

  private missing(): string | undefined {
    if (!this.values.fullname) return '商品名称不能为空'
    if (!this.values.code) return '商品货号不能为空'
    if (!this.units.goodsunit.length) return '请选择单位！'
    return pricesBelowZero(this.units.goodsunit) || undefined
  }

  save() {
    return this.exclusive('save', async () => {
      if (!await this.isReady()) return
      if (this.values.gid && this.dataChanged && !await this.showConfirm('', '是否保存已编辑的商品?')) return
      const missing = this.missing()
      if (missing) return showToast(missing)
      const reply = await this.sendOrAsk(() => this.send(), this.onRefused)
      // The opener finds the product by its code, which the reply may lack.
      this.finishWith('保存成功', { ...reply, code: this.values.code })
    })
  }

  private send() {
    const { attr1datas: deal1s, attr2datas: deal2s, initstock } = this.variants
    const request = {
      data: { goodsinfo: this.values, goodsunit: this.units.labelled(), imgs: this.pictures.imglist, deal1s, deal2s, initstock },
      bastype: this.bastype,
    }
    return this.sender.send(request, this.pagetype === 'add')
  }

  /** Another product has the same barcode, which the operator may want all the same, or the same code, which has to change. */
  async onRefused({ msg }: ApiResult): Promise<boolean | void> {
    if (msg === 'coderepeat') {
      const wanted = await this.showConfirm('确认信息', '条码重复，是否继续')
      if (wanted) this.values.disablebarcoderepet = true
      return wanted
    }
    if (!msg.includes('编号')) return
    if (this.repeatcount >= MOST_PROPOSALS) {
      this.repeatcount = 0
      this.showMessage(`${msg},手动输入!`)
      return false
    }
    const content = `${msg}，是否根据系统商品最大编号自动加1更新编号`
    if (await this.agrees({ title: '确认信息', content, cancelText: '返回修改' })) await this.proposeCode()
    return false
  }

  private async proposeCode() {
    const { data } = await baseinfoService.autoCodeNum<{ ret: string }>(this.values.code, this.repeatcount)
    this.values.code = data.ret
    this.repeatcount++
  }

  /** The camera's picture covers everything else, so the back key closes it first. */
  override onBackPress(): boolean {
    return this.hideControl('scan') || super.onBackPress()
  }

  // Deleting and restoring

  override get isShowSave() {
    return !this.values.flag
  }

  protected override enableRequest(flag: 0 | 1) {
    return { data: { ...this.values, flag: String(flag) }, bastype: this.bastype }
  }

  protected override isEnableSet() {
    return true
  }
}
