/*
 * Edits a supplier together with one contact, whose fields sit flat among the supplier's values
 * while the form is open. Loading copies the first contact into those fields and keeps the whole
 * contact aside; saving checks the input, then builds a contact from both and sends it as a list
 * of one. The first check that fails shows its message and ends the save before anything is
 * stored.
 */
import type { Row } from '@/base/BasePage'
import { wrongNumber } from '@/core/typedNumber'
import { DealerEditor } from '../DealerEditor'

const newSupplier = () => ({
  code: '', dutyofficer: '', fullname: '', parentfullname: '' as string | null, tel: '', address: '', easycode: '', briefname: '', memo: '',
  c_dutyofficer: '', c_tel: '', c_address: '', c_name: '', apini: '' as number | string, contactorlist: [] as object[],
})

type SupplierRecord = ReturnType<typeof newSupplier> & {
  parentid?: number | string | null
  /** These fields, like `c_name`, belong to the first contact, the only one that the form shows. */
  c_mobile?: string
  c_address_d?: string
  c_fax?: string
}

/** Adds a supplier with a contact; changes, deletes or restores one. */
export class SupplierEditor extends DealerEditor<SupplierRecord> {
  override bastype = 'supplier'
  override noun = '供应商资料'
  protected override readonly nofilter = true
  override values: SupplierRecord = newSupplier()
  /** The first contact as it was loaded. The form shows only some of its fields. */
  private loadedContact: Row = {}

  override getNewCode() {
    return super.getNewCode({ data: { parentid: 0, parentfullname: '', root: '' } }, blank => blank)
  }

  override onAfterDataLoad(data: Row) {
    super.onAfterDataLoad(data)
    const [contact] = data.contactorlist?.datasource ?? []
    // An empty object lets a supplier without contacts, like a new one, fall through to the
    // defaults when the contact is built.
    this.loadedContact = contact ?? {}
    if (contact) Object.assign(this.values, { c_name: contact.name, c_mobile: contact.mobile, c_address_d: contact.address })
  }

  save() {
    return this.exclusive('save', async () => {
      if (!await this.isReady()) return
      const { fullname, code, apini } = this.values
      if (!fullname) return this.showMessage('请输入供应商名称')
      if (!code) return this.showMessage('请输入供应商编号')
      const wrong = wrongNumber('期初应付款', apini)
      if (wrong) return this.showMessage(wrong)
      // The list comes after the spread so that the newly built contact replaces the list held in
      // the values.
      const { data } = await this.store({ ...this.values, contactorlist: [this.contact()] })
      this.finishWith('保存成功', { type: 'edit', data })
    }, '保存失败')
  }

  /**
   * Merges the typed fields with the loaded contact. The telephone number is kept while the mobile
   * number is unchanged and otherwise takes the new one: with 13600006439 and 0579-8700001 loaded,
   * typing 138 stores 138 in both. The defaults fill in for undefined but not for null.
   */
  private contact() {
    const { c_name: name, c_mobile: mobile, c_address_d: address, c_fax: fax } = this.values
    const { mobile: before, tel = mobile, qq = '', weixin = '', private_email = '', birthday = '', zipcode = '' } = this.loadedContact
    return {
      name, mobile, tel: mobile === before ? tel : mobile, address, fax, usetype: 1, qq, weixin, private_email, birthday, zipcode,
      _mv_is_empty_data: true, _mv_is_need_process: true,
    }
  }
}
