import type { Row } from '@/base/BasePage'
import type { PageQuery } from '@/platform/pages'
import { partOf } from '@/services/readReply'
import { BaseInfoEditor, newRecord } from '../BaseInfoEditor'

const newStaff = () => ({
  cid: 0, code: '', fullname: '', tel: '', gender: '0', gendername: '男', position: '', idcard: '', memo: '',
  username: '', pwd: '', roles: '' as string | null, rolename: '' as string | null,
  /** 1: sees only the bills that they submitted themselves. */
  scope_bill_creator: 0,
  uf1: '', uf2: '', flag: 0, su: 0,
})

const idNumber = /^(\d{15}|\d{17}[\dXx])$/

/** Adds a member of staff; changes, deletes or restores one. Operators among them have a login. */
export class StuffEditor extends BaseInfoEditor<ReturnType<typeof newStaff>> {
  override bastype = 'clerk'
  override noun = '职员资料'
  override values = newStaff()
  /** Operators are the staff with a login. */
  isop = false
  private wasOperator = false

  protected override get input() {
    return [this.values, this.isop]
  }

  override get isShowSave(): boolean {
    return !this.values.flag
  }

  override onLoad(query?: PageQuery) {
    super.onLoad(query)
    this.isop = this.wasOperator
  }

  override getNewCode() {
    return super.getNewCode(newRecord)
  }

  /** The list passes the whole record, so nothing is loaded. */
  override async getOne() {
    const row: Row = this._request_params.data
    const { cid, code, fullname, tel, gender, gendername, position, idcard, memo, username, roles, rolename, uf1 = '', uf2 = '', flag, su, scope_bill_creator: own } = row
    this.values = partOf(row, {
      ...newStaff(), cid, code, fullname, tel, gender, gendername, position, idcard, memo, username, roles, rolename, uf1, uf2,
      flag: flag ?? 0, su: su ?? 0, scope_bill_creator: own ?? 0,
    })
    this.wasOperator = row.opid > 0
  }

  chooseGender(gender: string) {
    Object.assign(this.values, { gender, gendername: gender === '1' ? '女' : '男' })
  }

  /** With the login go the user name, the password, the posts and the limit to own bills. */
  toggleOperator(on: boolean) {
    this.isop = on
    if (!on) Object.assign(this.values, { username: '', pwd: '', roles: '', rolename: '', scope_bill_creator: 0 })
  }

  toggleOwnBills(on: boolean) {
    this.values.scope_bill_creator = on ? 1 : 0
  }

  choosePosts() {
    this.openSelector('role', { multiple: true }, undefined, this.values, { roles: 'roleid', rolename: 'fullname' })
  }

  private missing(): string | undefined {
    const { code, fullname, idcard, username, pwd } = this.values
    if (!code) return '请输入职员编码'
    if (!fullname) return '请输入职员姓名'
    if (idcard && !idNumber.test(idcard)) return '身份证号码格式不正确，请检查！'
    if (!this.isop) return
    if (!username) return '请输入用户名'
    if (!pwd && !this.wasOperator) return '请输入登录密码'
  }

  save() {
    return this.exclusive('save', async () => {
      if (!await this.isReady()) return
      const missing = this.missing()
      if (missing) return this.showMessage(missing)
      const { data } = await this.store(this.toStore())
      if (data) this.finishWith('保存成功', { success: true })
    }, '保存失败')
  }

  /** In a changed record an empty password would replace the stored one: it is sent only where the login ends. */
  private toStore() {
    const { values, wasOperator, isop } = this
    const ended = wasOperator && !isop
    return values.pwd || ended || this.pagetype === 'add' ? values : { ...values, pwd: undefined }
  }

  override async onDeleteClick() {
    if (this.values.su) this.showMessage('超级管理员不允许删除！')
    else await super.onDeleteClick()
  }

  protected override enableRequest(flag: 0 | 1) {
    return { data: { ...this.values, pwd: undefined, flag }, bastype: this.bastype, isparent: false }
  }
}
