import { RecordPageBase } from '@/base/RecordPageBase'
import type { PageQuery } from '@/platform/pages'
import { Request } from '@/services/request'
import { type CompanyInfo, type OperatorInfo, user } from '@/services/user'

/** Names, phones and picture of the company and the operator. Each change is stored at once. */
export class Info extends RecordPageBase {
  override title = '个人信息'
  userInfo: CompanyInfo = {}
  opInfo: OperatorInfo = {}
  /** The company's name is open for editing. */
  enterfocus = false
  /** The operator's name is open for editing. */
  userfocus = false
  /** The names as the service has them. */
  private stored = { company: '', operator: '' }
  private saving: Promise<unknown> = Promise.resolve()

  private get names() {
    return { company: this.userInfo.realcompanyname ?? '', operator: this.opInfo.opname ?? '' }
  }

  protected override get input() {
    return this.names
  }

  /** A page that is busy takes no input. Here the operator may edit one name while the other is being stored. */
  override get busy() {
    return false
  }

  override onLoad(query?: PageQuery) {
    super.onLoad(query)
    void this.loadRecord(async () => {
      const [company, operator] = await Promise.all([user.getCompanyInfo(), user.getOpConfig()])
      return { ...company, data: { ...company.data, ...operator.data } }
    }, ({ _companyinfo, detail }) => {
      Object.assign(this.userInfo, _companyinfo)
      Object.assign(this.opInfo, detail)
      this.stored = this.names
    }, '获取用户信息失败')
  }

  enterblur() {
    this.enterfocus = false
    const { realcompanyname, oldcompanyname } = this.userInfo
    this.store('company', 'enterfocus', '修改', () =>
      user.saveConfigDataSource({ _companyinfo: { realcompanyname, oldrealcompanyname: oldcompanyname } }))
  }

  userblur() {
    this.userfocus = false
    const { opname = '' } = this.opInfo
    this.store('operator', 'userfocus', '修改用户名', () => user.changeOpName({ opname }))
  }

  /** If a name can't be stored, its field opens again and the page keeps asking before it is left. */
  private store(name: 'company' | 'operator', field: 'enterfocus' | 'userfocus', doing: string, send: () => Promise<unknown>) {
    const typed = this.names[name]
    const end = this.exclusive(name, async () => {
      try {
        await send()
      }
      catch (error) {
        this[field] = true
        throw error
      }
      this.stored[name] = typed
      this.setDataChanged(this.names.company !== this.stored.company || this.names.operator !== this.stored.operator)
      this.showMessage(`${doing}成功`)
    }, `${doing}失败`)
    this.saving = Promise.all([this.saving, end])
  }

  onChooseAttachment(images: { tempPath: string }[]) {
    void this.exclusive('logo', async () => {
      const [file] = await Request.uploader(images)
      if (!file) return
      this.userInfo.logoimg = file.url
      await user.saveConfigDataSource({ _companyinfo: { logoimg: file.url, oldlogoimg: this.userInfo.oldlogoimg } })
      this.showMessage('修改公司图片成功')
    }, '修改公司图片失败')
  }

  changeUserPhone() {
    this.openView('bindphone')
  }

  /** The operator replaces the phone by binding another one. */
  unbindPhone() {
    this.openView('bindphone', { unbind: true })
  }

  changeUserPwd() {
    this.openView('editpwd')
  }

  override onPageResult(data: unknown, viewname: string) {
    super.onPageResult(data, viewname)
    const { phone } = (data ?? {}) as { phone?: string }
    if (viewname === 'bindphone' && phone) this.opInfo.phonenumber = phone
  }

  /** The page below asks for the names as soon as it shows, so a name that is being stored has to arrive first. */
  protected override async mayLeave() {
    // Leaving a name's field stores it. The back key comes while the field still has the focus.
    if (document.activeElement instanceof HTMLElement) document.activeElement.blur()
    await this.waitAMoment(this.saving)
    return await super.mayLeave(super.busy) || !this.dataChanged
  }

  async clickSure() {
    if (await this.mayLeave()) this.finish()
  }
}
