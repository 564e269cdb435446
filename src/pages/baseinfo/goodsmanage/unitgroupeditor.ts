import { RecordPageBase } from '@/base/RecordPageBase'
import { showToast } from '@/platform/feedback'
import type { PageQuery } from '@/platform/pages'
import { RecordSender } from '../RecordSender'
import { type Unit, UnitGroupForm } from './units/UnitGroupForm'
import { fetchAll } from './units/unitLists'

/** Adds a unit group or changes one, with as many units as the group has. */
export class UnitGroupEditor extends RecordPageBase {
  override title = '单位组编辑'
  unitdatas: Unit[] = []
  group = UnitGroupForm.blank('')
  /** A further unit can be added: only one, and only to a group that has none beyond the first two. */
  isaddunit = true
  private sender = new RecordSender()

  protected override get input() {
    return [this.group.request, this.group.unit1rate]
  }

  override onLoad(query?: PageQuery) {
    super.onLoad(query)
    void this.loadRecord(() => fetchAll<Unit>('unit'), this.take)
  }

  /** The form looks up the group's units among those of the company, so it is filled once these are loaded. */
  private take({ datasource = [] }: { datasource?: Unit[] }) {
    this.unitdatas = datasource
    const { data } = this._request_params
    if (!data) return
    this.group = UnitGroupForm.of(data, datasource, '')
    this.isaddunit = !this.group.unitarray.length
  }

  choose(row: UnitGroupForm['choosing']) {
    if (row !== 'base' && !this.group.goodsarr[0]) return showToast('请先选择基本单位！')
    this.group.choose(row)
  }

  addotherunit() {
    this.group.addFurther()
    this.isaddunit = false
  }

  deleteunit(row: UnitGroupForm['unitarray'][number]) {
    this.group.removeFurther(row)
  }

  private missing(): string | undefined {
    const { fullname, goodsarr: [base, first], unitarray, badRate, repeated } = this.group
    if (!fullname) return '请输入组名'
    if (!base || !first || unitarray.some(({ ufullname }) => !ufullname)) return '请选择单位'
    if (badRate) return '单位关系必须大于或者等于1'
    if (repeated) return '请不要选择相同单位'
  }

  save() {
    return this.exclusive('save', async () => {
      const missing = this.missing()
      if (missing) return showToast(missing)
      await this.sender.send(this.group.request, this._request_params.type !== 'modify')
      this.finishWith('保存成功！', { data: 'reload' })
    })
  }

  /** The arrow in the title bar hands back a result, the back key none. */
  async onArrowClick() {
    if (await this.mayLeave()) this.finish({ data: 'unit' })
  }
}
