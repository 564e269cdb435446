import type { EditorPageBase } from '@/base/EditorPageBase'
import { showToast } from '@/platform/feedback'
import { baseinfoService } from '@/services/baseinfoService'
import { goodsService } from '@/services/goodsService'
import { firstPage } from '@/services/paging'
import { RecordSender } from '../../RecordSender'
import type { GoodsInfo, GoodsUnit } from '../GoodsRecord'

/** One of the company's units. A product that gets the unit keeps its other fields, too. */
interface UnitRow {
  uid: number | string
  fullname: string
}

interface UnitGroupRow {
  detailnames: string
  detailunitrates: string
  details: GoodsUnit[]
}

const newUnit = () => ({
  fullname: '', easycode: '', remark: '', isdefault: false, issys: '', modifytime: '', profileid: '', scm_uid: '', uid: '', usedcount: '',
})

/** The base unit's own rate is 1: a rate tells how many base units a unit holds. */
const asBase = { unittype: 1, unitrate: 1 }

/** The units of the product in the editor, with their rates, prices and barcodes. */
export class GoodsUnits {
  /** The base unit comes first. */
  goodsunit: GoodsUnit[] = []

  chooseUnit = false
  unitListAll: UnitRow[] = []
  unitListState: 'loading' | 'failed' | 'loaded' = 'loaded'
  /** The unit that the next chosen one replaces. Without it the chosen unit is added. */
  currentChangeUnit?: GoodsUnit

  chooseUnitGroup = false
  unitGroupListAll: (UnitGroupRow & { fullname: string })[] = []

  /** The unit in the dialog for prices and barcode. It is no copy: what is typed there counts at once. */
  uniteditorvalues?: GoodsUnit
  editorunitModal = false

  /** The new unit in the dialog that adds one to those of the company. */
  addunit = newUnit()
  unitModal = false
  private sender = new RecordSender()

  constructor(private readonly page: EditorPageBase<GoodsInfo>) {}

  get addable(): boolean {
    return this.goodsunit.length < 3
  }

  /** A new product starts with the company's default unit, unless the operator has chosen one by then. */
  async loadBaseUnit() {
    const { data } = await goodsService.getBaseUnit<GoodsUnit & { unitname: string }>()
    const [unit] = data ?? []
    if (!unit || this.goodsunit.length) return
    this.page.fill(() => this.goodsunit.push({
      ...unit, ufullname: unit.unitname, ...asBase, barcode: this.page.values.barcode || unit.barcode || '',
    }))
  }

  /** The barcode of the product is also that of its base unit. */
  takeBarcode(barcode: string) {
    const [base] = this.goodsunit
    if (base) base.barcode = barcode
  }

  // Choosing one of the company's units

  addClick() {
    this.currentChangeUnit = undefined
    void this.openUnits()
  }

  changeClick(unit: GoodsUnit) {
    this.currentChangeUnit = unit
    void this.openUnits()
  }

  async openUnits() {
    this.chooseUnit = true
    this.unitListState = 'loading'
    try {
      const { data } = await this.page.latest('units', goodsService.getAllUnitList<UnitRow & Record<string, unknown>>({
        reportparam: firstPage({ pagerow: 9999 }),
        conditionparam: { iid: '', searchkey: '', showtree: false, root: '00000', onlyshowscoped: false },
      }))
      this.unitListAll = data?.datasource ?? []
      this.unitListState = 'loaded'
    }
    catch (error) {
      this.unitListState = 'failed'
      this.page.showFailure(error, '获取单位列表失败，请重试!')
    }
  }

  private has({ uid }: UnitRow): boolean {
    return this.goodsunit.some(unit => String(unit.uid) === String(uid))
  }

  /** The place of the first unit that the product doesn't have yet: there the picker opens. */
  get unitIndex(): number {
    return this.unitListAll.findIndex(row => !this.has(row))
  }

  onUnitChosen(row: UnitRow) {
    const unit = { ...row, ufullname: row.fullname }
    if (this.has(row)) return showToast('已经添加了相同单位!')
    const replaced = this.currentChangeUnit
    if (replaced) {
      Object.assign(replaced, unit, replaced === this.goodsunit[0] && asBase)
      this.currentChangeUnit = undefined
    }
    else {
      const first = this.goodsunit.length ? 0 : 1
      this.goodsunit.push({ ...unit, ...first && { barcode: this.page.values.barcode }, unittype: first, usetype: first, unitrate: 1 })
    }
  }

  // Adding a unit to those of the company

  openNewUnit() {
    this.chooseUnit = false
    this.addunit = newUnit()
    this.sender.forget()
    this.unitModal = true
  }

  async saveNewUnit() {
    if (!this.addunit.fullname) return this.page.showMessage('单位名称不能为空')
    await this.page.exclusive('unit', async () => {
      await this.sender.send({ data: this.addunit, bastype: 'unit' }, true)
      this.unitModal = false
      showToast('添加成功')
      void this.openUnits()
    })
  }

  // Taking all units of a unit group

  groupClick() {
    return this.page.exclusive('unitgroups', async () => {
      const { data } = await baseinfoService.BaseinfoManager<{ datasource?: UnitGroupRow[] }>({ method: 'getlist', data: {
        reportparam: firstPage({ pagerow: 12 }),
        conditionparam: { showstop: false, bastype: 'goodsunittemplate', fullname: '', units: '', searchkey: '' },
      } })
      this.unitGroupListAll = (data?.datasource ?? []).map((group) => {
        const { detailnames, detailunitrates } = group
        return { ...group, fullname: [detailnames, detailunitrates && `(${detailunitrates})`].join('') }
      })
      this.chooseUnitGroup = true
    })
  }

  onGroupChosen({ details }: UnitGroupRow) {
    this.goodsunit = details.map((unit, at) => at ? { ...unit, unittype: 0, usetype: 0 } : { ...unit, ...asBase, usetype: 1 })
  }

  // Changing a single unit

  setUsual(usual: GoodsUnit) {
    for (const unit of this.goodsunit) unit.usetype = unit === usual ? 1 : 0
  }

  remove(unit: GoodsUnit) {
    this.goodsunit = this.goodsunit.filter(other => other !== unit)
    const [first] = this.goodsunit
    if (first && !this.goodsunit.some(({ usetype }) => usetype === 1)) Object.assign(first, { usetype: 1, ...asBase })
  }

  typeRate(unit: GoodsUnit) {
    this.page.openKeyboard({ label: '换算率', about: unit.ufullname, type: 'number', precision: 2, notNull: true }, unit, 'unitrate')
  }

  edit(unit: GoodsUnit) {
    this.uniteditorvalues = unit
    this.editorunitModal = true
  }

  onEdited() {
    if (!(Number(this.uniteditorvalues?.unitrate) >= 1)) showToast('单位关系必须大于或者等于1')
  }

  /** The units as they are saved. */
  labelled(): GoodsUnit[] {
    this.goodsunit.forEach((unit, at) => unit.ufixedname = at ? `辅助单位${at}` : '基本单位')
    return this.goodsunit
  }
}
