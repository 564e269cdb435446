/*
 * Holds the values of the dialog for one unit of measure and saves them through the service.
 * `open` fills the values that `save` reads later, and an empty `uid` marks a new unit throughout.
 * A completed save ends with the page's `getData`.
 */
import type { BasePage } from '@/base/BasePage'
import { showToast } from '@/platform/feedback'
import { baseinfoService } from '@/services/baseinfoService'
import { goodsService } from '@/services/goodsService'
import { RecordSender } from '../../RecordSender'
import type { Unit } from './UnitGroupForm'

const blank = () => ({ uid: '' as number | '', unitname: '', remark: '', isdefault: false })

/** The dialog that adds a unit of measure or changes one. */
export class UnitForm {
  unitdia = false
  unitvalues = blank()
  /**
   * The arrow function reads `page` only when it is called, so it doesn't matter whether the
   * constructor has set it yet.
   */
  private sender = new RecordSender(() => this.page.getData())

  constructor(private readonly page: BasePage & { getData(): void }) {}

  open(unit?: Unit) {
    this.unitvalues = unit
      ? { uid: unit.uid, unitname: unit.fullname, remark: unit.remark ?? '', isdefault: Boolean(unit.isdefault) }
      : blank()
    this.sender.forget()
    this.unitdia = true
  }

  save() {
    const { uid, unitname: fullname, remark, isdefault } = this.unitvalues
    if (!fullname) return showToast('单位名称不能为空')
    return this.page.exclusive('unit', async () => {
      const initials = await baseinfoService.getpycode<{ pinyin?: string } | undefined>({ text: fullname })
      const data = {
        fullname, easycode: initials.data?.pinyin ?? '', remark, isdefault: '', issys: '', modifytime: '', profileid: '', scm_uid: '', uid, usedcount: '',
      }
      // For a new unit the id is known only from this answer, and the call that sets the default
      // unit needs it.
      const saved = await this.sender.send<Unit>({ data, bastype: 'unit' }, !uid)
      showToast('保存成功！')
      this.unitdia = false
      // The record can't make the unit the default one: that takes a call of its own.
      if (isdefault) await goodsService.setDefaultUnit({ uid: saved.data.uid })
      this.page.getData()
    })
  }
}
