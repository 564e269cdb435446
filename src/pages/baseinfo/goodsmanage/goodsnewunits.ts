/*
 * Maintains units and unit groups on two tabs, sharing one way of adding, deleting and reloading.
 * Stored changes lead back to `getData`, which refreshes both lists and the default unit
 * independently of each other. A group is edited as a separate form object in a dialog, checked
 * there, and sent under a lock.
 */
import { BasePage } from '@/base/BasePage'
import { WholeList } from '@/base/WholeList'
import { showToast } from '@/platform/feedback'
import type { PageQuery } from '@/platform/pages'
import { baseinfoService } from '@/services/baseinfoService'
import { goodsService } from '@/services/goodsService'
import { RecordSender } from '../RecordSender'
import { deleteRow } from '../deleteRow'
import { UnitForm } from './units/UnitForm'
import { type Unit, type UnitGroup, UnitGroupForm } from './units/UnitGroupForm'
import { fetchAll } from './units/unitLists'

const inUse = { showstopstatus: '2' }

/** The company's units of measure, and the groups in which products often have them. */
export class GoodsNewUnits extends BasePage {
  override title = '单位管理'
  readonly tabs = ['单位', '单位组']
  tabIndex = 0
  readonly unitdatas = new WholeList(() => fetchAll<Unit>('unit', inUse))
  readonly unitgroup = new WholeList(() => fetchAll<UnitGroup>('goodsunittemplate', inUse))
  /** The company's units, with the default one first. */
  baseunitarr: Unit[] = []

  readonly unit = new UnitForm(this)
  unitgroupdia = false
  group = UnitGroupForm.blank(1)
  private sender = new RecordSender(() => this.getData())

  override onLoad(query?: PageQuery) {
    super.onLoad(query)
    this.getData()
  }

  getData() {
    void this.unitdatas.load()
    void this.unitgroup.load()
    void this.loadBaseUnit()
  }

  private async loadBaseUnit() {
    const { data } = await goodsService.getBaseUnit<Unit>()
    // An empty reply keeps the default unit known so far.
    if (data?.length) this.baseunitarr = data
  }

  override onPageResult(result: unknown, viewname: string) {
    super.onPageResult(result, viewname)
    if ((result as { data?: unknown } | undefined)?.data === 'reload') this.getData()
  }

  add() {
    if (this.tabIndex === 0) this.unit.open()
    else this.addgroup()
  }

  deleteEntry(row: Unit | UnitGroup) {
    // Only groups have `details`, which tells the two kinds of row apart. The flag is a number for
    // a group and a boolean for a unit.
    const request = 'details' in row ? { data: { ...row, flag: 1 }, bastype: 'goodsunittemplate' } : { data: { ...row, flag: true }, bastype: 'unit' }
    return deleteRow(this, {
      key: 'details' in row ? `group ${row.id}` : row.uid,
      question: '确认要删除吗？删除将不可恢复！',
      remove: () => baseinfoService.setenable(request),
      reload: () => this.getData(),
    })
  }

  /** The back key closes what was opened first. Here that is the dialog, but the unit picker on top of it has to go first. */
  override onBackPress(): boolean {
    if (!this.group.choosingUnit) return super.onBackPress()
    this.group.choosingUnit = false
    return true
  }

  // The dialog for a group

  /** A new group starts with the company's default unit. */
  addgroup(row?: UnitGroup) {
    const { rows } = this.unitdatas
    this.group = row ? UnitGroupForm.of(row, rows, 1) : UnitGroupForm.blank(1)
    // The default unit is taken from the loaded list. If it is not there yet, the group opens
    // without a base unit, and saving asks for one.
    const base = !row && rows.find(({ uid }) => uid === this.baseunitarr[0]?.uid)
    if (base) this.group.setBase(base)
    if (!this.group.unitarray.length) this.group.addFurther()
    // Each opening of the dialog is a new record to send, so nothing remembered from the previous
    // group may carry over.
    this.sender.forget()
    this.unitgroupdia = true
  }

  savegroup() {
    const { group } = this
    // The base unit is checked first, then the rates, then duplicates, and only the first problem
    // is shown.
    if (!group.goodsarr[0]) return showToast('请先选择基本单位！')
    if (group.badRate) return showToast('单位关系必须大于或者等于1')
    if (group.repeated) return showToast('请不要选择相同单位')
    return this.exclusive('group', async () => {
      await this.sender.send(group.request, !group.id)
      showToast('保存成功！')
      // Reached only once the group is stored; if sending throws, the dialog stays open with what
      // was entered.
      this.unitgroupdia = false
      this.getData()
    })
  }
}
