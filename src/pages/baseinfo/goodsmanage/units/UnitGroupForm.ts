/** One of the company's units of measure. */
export interface Unit {
  uid: number
  fullname: string
  remark?: string
  easycode?: string
  /** 1: the default unit, with which new products start. */
  isdefault?: number
  /** How many base units it usually holds. */
  unitrate?: number
}

/** A unit in a group. The record has more fields, which go back to the service as they came. */
interface UnitGroupDetail {
  uid: number
  ufullname: string
  /** Base units in one of this unit; empty until it is typed. */
  unitrate: number | string
  unittype?: number
  usetype?: number
  ufixedname?: string
  /** The unit's place in the picker. */
  arrindex?: number
  /** A unit was chosen for the row. */
  checkchange?: boolean
}

/** Units that products often have together. */
export interface UnitGroup {
  id: number
  fullname: string
  detailnames?: string
  detailunitrates?: string
  /** The base unit comes first. */
  details: UnitGroupDetail[]
}

/** The row of the base unit, of the first auxiliary unit, or of a further one. */
type UnitRow = 'base' | 'first' | UnitGroupDetail

const auxiliary = (number: number) => `辅助单位${number}`

const isRate = (unitrate: unknown) => Number(unitrate) >= 1

/** The form for a unit group: the base unit, the first auxiliary unit, and further ones. */
export class UnitGroupForm {
  goodsarr: [base?: UnitGroupDetail, first?: UnitGroupDetail] = []
  /** Base units in one of the first auxiliary unit. */
  unit1rate: number | string = ''
  unitarray: UnitGroupDetail[] = []

  /** The picker with the company's units is open. */
  choosingUnit = false
  /** The row for which a unit is being chosen. */
  choosing: UnitRow = 'base'

  private constructor(readonly id: number, public fullname: string, private readonly usualRate: 1 | '') {}

  /** `usualRate` is the rate of a chosen unit until another one is typed. */
  static blank(usualRate: 1 | '') {
    return new UnitGroupForm(0, '', usualRate)
  }

  static of({ id, fullname, details }: UnitGroup, units: Unit[], usualRate: 1 | '') {
    const form = new UnitGroupForm(id, fullname, usualRate)
    const rows = details.map((detail, at) => ({ ...detail, ufixedname: at ? auxiliary(at) : '基本单位' }))
    form.goodsarr = [rows[0], rows[1]]
    form.unit1rate = rows[1]?.unitrate ?? ''
    form.unitarray = rows.slice(2).map(row =>
      ({ ...row, checkchange: true, arrindex: Math.max(0, units.findIndex(({ fullname }) => fullname === row.ufullname)) }))
    return form
  }

  choose(row: UnitRow) {
    this.choosing = row
    this.choosingUnit = true
  }

  /** The unit that the row has so far. */
  get chosen(): UnitGroupDetail | undefined {
    if (typeof this.choosing === 'object') return this.choosing
    return this.goodsarr[this.choosing === 'base' ? 0 : 1]
  }

  /** Takes the unit that was chosen in the picker, where `arrindex` is its place. */
  take(unit: Unit, arrindex: number) {
    if (this.choosing === 'base') this.setBase(unit)
    else if (this.choosing === 'first') this.setFirst(unit)
    else this.setFurther(this.choosing, unit, arrindex)
  }

  setBase(unit: Unit) {
    this.goodsarr[0] = { ...plain(unit), ufixedname: '基本单位', unitrate: 1, unittype: 1, usetype: 1 }
  }

  private setFirst(unit: Unit) {
    if (this.unit1rate === '') this.unit1rate = this.usualRate
    this.goodsarr[1] = { ...plain(unit), ufixedname: auxiliary(1), unitrate: this.unit1rate, unittype: 0, usetype: 0 }
  }

  private setFurther(row: UnitGroupDetail, unit: Unit, arrindex: number) {
    const { fullname: ufullname, uid, easycode, remark, unitrate } = unit
    Object.assign(row, { arrindex, checkchange: true, ufullname, uid, easycode, remark, unitrate: unitrate || this.usualRate })
  }

  addFurther() {
    this.unitarray.push({
      arrindex: 0, checkchange: false, ufixedname: auxiliary(this.unitarray.length + 2), ufullname: '', unitrate: '', uid: 0,
      unittype: 0, ...{ easycode: '', remark: '', profileid: 0, issys: 0, isdefault: 0, modifytime: '', usedcount: 0, flag: 0, detailid: 'mv_grid_45' },
    })
  }

  removeFurther(row: UnitGroupDetail) {
    this.unitarray = this.unitarray.filter(other => other !== row)
    this.unitarray.forEach((row, at) => row.ufixedname = auxiliary(at + 2))
  }

  /** All rows, as they are saved. */
  get details(): UnitGroupDetail[] {
    const [base, first] = this.goodsarr
    return [...base ? [base] : [], ...first ? [{ ...first, unitrate: this.unit1rate }] : [], ...this.unitarray]
  }

  /** A row for which no unit was chosen needs no rate. */
  get badRate(): boolean {
    return this.details.some(({ uid, unitrate }) => uid && !isRate(unitrate))
  }

  get repeated(): boolean {
    return new Set(this.details.map(({ ufullname }) => ufullname)).size < this.details.length
  }

  /** The request that saves the group. */
  get request() {
    const { id, fullname, details } = this
    return { data: { info: { id, fullname }, details }, bastype: 'goodsunittemplate' }
  }
}

const plain = ({ uid, fullname: ufullname, easycode = '' }: Unit) => ({ uid, ufullname, easycode, barcode: '', remark: '', volume: '', weight: '' })
