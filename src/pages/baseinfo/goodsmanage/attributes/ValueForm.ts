import type { BasePage } from '@/base/BasePage'
import { showToast } from '@/platform/feedback'
import { baseinfoService } from '@/services/baseinfoService'
import { newRecord } from '../../BaseInfoEditor'
import { RecordSender } from '../../RecordSender'

/** A value as it is saved. */
interface ValueRecord {
  dealtype: number | string
  fullname: string
  code: string
  barcode: string
  /** 0: not saved yet. */
  dealid: number
  flag?: number
}

/** The dialog that adds a value of an attribute or changes one. */
export class ValueForm {
  attrdia = false
  /** What the company calls the attribute. */
  DealName = ''
  attrvalues: ValueRecord = { dealtype: 0, fullname: '', code: '', barcode: '', dealid: 0 }
  private sender = new RecordSender(() => this.onSaved())

  /** `onSaved` gets the saved value, or none if the service gave no answer. */
  constructor(private readonly page: BasePage, private readonly onSaved: (value?: ValueRecord) => void) {}

  get title() {
    return (this.attrvalues.dealid ? '编辑' : '新增') + this.DealName
  }

  edit(name: string, value: ValueRecord) {
    this.DealName = name
    this.attrvalues = value
    this.sender.forget()
    this.attrdia = true
  }

  /** Opens the dialog for a new value, with the code that the service proposes. */
  add(name: string, rest: Pick<ValueRecord, 'dealtype' | 'flag'>) {
    return this.page.exclusive('code', async () => {
      const { data } = await baseinfoService.getNewCode({ ...newRecord, bastype: 'deal' })
      this.edit(name, { fullname: '', code: data?.code ?? '', barcode: '', dealid: 0, ...rest })
    })
  }

  save() {
    const { attrvalues: data } = this
    if (!data.fullname) return showToast('名称不能为空')
    return this.page.exclusive('value', async () => {
      await this.sender.send({ data, bastype: 'deal', isparent: false }, !data.dealid)
      showToast(data.dealid ? '编辑成功！' : '添加成功！')
      this.attrdia = false
      this.onSaved(data)
    })
  }
}
