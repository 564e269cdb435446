import { EditorPageBase } from '@/base/EditorPageBase'

export interface Contact {
  /** Tells the contacts of one customer apart. */
  id: number
  name: string
  mobile: string
  qq: string
  weixin: string
  zipcode: string
  birthday: string
  region: string
  address: string
  /** 1: bills take this contact. */
  usetype: number
  [more: string]: unknown
}

/** Fields that the service expects and the form doesn't show. */
const hiddenFields = [
  'tel', 'fax', 'company_email', 'private_email', 'department', 'job', 'position', 'shenfenzheng', 'modifytime',
  'provinceid', 'cityid', 'distictid', 'streetid', 'province_name', 'city_name', 'distict_name', 'street_name',
]

const newContact = (): Contact => ({
  id: 0, name: '', mobile: '', qq: '', weixin: '', zipcode: '', birthday: '', region: '', address: '', usetype: 0,
  ...Object.fromEntries(hiddenFields.map(field => [field, ''])),
  lat: 0, lng: 0, issys: 0, profileid: 0, rolerelation: 0, sex: 0,
})

/**
 * Edits a contact of the customer who is open in the customer editor. It changes that page's own records and
 * stores nothing: contacts are saved with their customer.
 */
export class ContactorEditor extends EditorPageBase<Contact> {
  override noun = '联系人'
  override values = newContact()

  /** The opener passes `readonly` for a deleted customer, whose contacts can't be changed either. */
  override get isShowSave() {
    return !this._request_params.readonly
  }

  override get isShowDel() {
    return this.isShowSave && super.isShowDel
  }

  override isExisting() {
    return this._request_params.type === 'modify'
  }

  override async getNewCode() {}

  override async getOne() {
    this.values = this._request_params.data
  }

  onRegionConfirm(names: string[]) {
    this.values.region = names.join('')
  }

  save() {
    const { values, pagetype } = this
    if (!values.name) return this.showMessage('请输入联系人姓名')
    if (pagetype === 'modify') return this.finish({ type: 'modify', data: values })
    const contacts: Contact[] = this._request_params.data
    values.id = contacts.length
    while (contacts.some(({ id }) => id === values.id)) values.id++
    contacts.push(values)
    this.finish({ type: 'add', data: contacts })
  }

  override async setEnable() {
    this.finish({ type: 'c_delete', data: this.values })
  }
}
