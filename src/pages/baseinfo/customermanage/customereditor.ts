import type { Row } from '@/base/BasePage'
import { wrongNumber } from '@/core/typedNumber'
import { Request } from '@/services/request'
import { newRecord } from '../BaseInfoEditor'
import { DealerEditor } from '../DealerEditor'
import type { Contact } from './contactoreditor'
import { type CustomerRecord, newCustomer } from './newCustomer'

interface ChosenPhoto { url: string, filename: string }

/** Adds a customer with their contacts; changes, deletes or restores one. */
export class CustomerEditor extends DealerEditor<CustomerRecord> {
  override bastype = 'customer'
  override noun = '客户'
  override values = newCustomer()
  contactorlist: Contact[] = []
  /** The picker with the levels is open. */
  choosingLevel = false
  private photo?: ChosenPhoto & { uploaded?: string }

  protected override get input() {
    return [this.values, this.contactorlist]
  }

  /** A deleted customer can only be restored. */
  override get isShowSave(): boolean {
    return !this.isShowReturnTo
  }

  override getNewCode() {
    return super.getNewCode(newRecord)
  }

  override onAfterDataLoad(data: Row) {
    super.onAfterDataLoad(data)
    this.contactorlist = data.contactorlist?.datasource ?? []
  }

  onLevelChosen({ dealertypeid, fullname }: { dealertypeid: number | string, fullname: string }) {
    Object.assign(this.values, { dealertypeid, tfullname: fullname })
  }

  chooseClerk() {
    this.openSelector('clerk', { showClear: true }, undefined, this.values, { defaultclerk: 'cid', cfullname: 'fullname' })
  }

  chooseStore() {
    this.openSelector('store', { showClear: true }, undefined, this.values, { default_sid: 'sid', sfullname: 'fullname' })
  }

  onChooseImg([{ url, filename }]: [ChosenPhoto]) {
    this.photo = { url, filename }
    this.values.url = url
  }

  // Contacts

  addcontact() {
    this.openView('contactoreditor', { type: 'add', data: this.contactorlist })
  }

  editorContactor(contact: Contact) {
    this.openView('contactoreditor', { type: 'modify', data: contact, readonly: !this.isShowSave })
  }

  /**
   * The contact editor has changed this page's own records already. What is left to do is to have bills take the
   * first contact, and to remove a deleted one.
   */
  override onPageResult(result: Row | undefined, viewname: string) {
    super.onPageResult(result, viewname)
    if (viewname !== 'contactoreditor') return
    if (result?.type === 'add') this.contactorlist[0]!.usetype = 1
    if (result?.type === 'c_delete') this.contactorlist = this.contactorlist.filter(({ id }) => id !== result.data.id)
  }

  // Storing

  save() {
    return this.exclusive('save', async () => {
      if (!await this.isReady()) return
      const { code, fullname, tfullname, arini } = this.values
      if (!code) return this.showMessage('请输入客户编号')
      if (!fullname) return this.showMessage('请输入客户名称')
      if (!tfullname) return this.showMessage('请选择客户级别')
      const wrong = wrongNumber('期初应收款', arini)
      if (wrong) return this.showMessage(wrong)
      const imgInfo = await this.uploadPhoto()
      await this.store({ ...this.values, contactorlist: this.contactsToStore(), ...imgInfo && { imgInfo } })
      this.finishWith('保存成功')
    }, '保存失败')
  }

  /** The service numbers the contacts of a new customer itself. */
  private contactsToStore() {
    return this.pagetype === 'add' ? this.contactorlist.map(contact => ({ ...contact, id: 0 })) : this.contactorlist
  }

  /** A chosen photo is uploaded once, even if the customer is then refused and saved again. */
  private async uploadPhoto(): Promise<ChosenPhoto | undefined> {
    const { photo } = this
    if (!photo) return
    if (!photo.uploaded) {
      const [reply] = await Request.uploader([{ tempPath: photo.url }], { name: photo.filename })
      photo.uploaded = reply!.url
    }
    return { url: photo.uploaded, filename: photo.filename }
  }

  /** The service takes the flag of a customer as text. */
  protected override enableRequest(flag: 0 | 1) {
    return { data: { ...this.values, flag: String(flag) }, bastype: this.bastype }
  }

  /** For customers the answer may be empty: unless the service refuses, it is done. */
  protected override isEnableSet() {
    return true
  }
}
