import { RecordPageBase } from '@/base/RecordPageBase'
import type { PageQuery } from '@/platform/pages'
import request from '@/services/request'
import { type CompanyInfo, type OperatorInfo, user } from '@/services/user'

/** Who the company and the operator are. Each change is stored as soon as it is made. */
export class Info extends RecordPageBase {
  override title = '个人信息'
  userInfo: CompanyInfo = {}
  opInfo: OperatorInfo = {}
  /** The name that is open for editing. */
  enterfocus = false
  userfocus = false
  private saving: Promise<unknown> = Promise.resolve()

  /** A name is stored while the operator goes on to the next one. */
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
    }, '获取用户信息失败')
  }

  enterblur() {
    this.enterfocus = false
    const { realcompanyname, oldcompanyname } = this.userInfo
    this.store('company', '修改', () =>
      user.saveConfigDataSource({ _companyinfo: { realcompanyname, oldrealcompanyname: oldcompanyname } }))
  }

  userblur() {
    this.userfocus = false
    const { opname = '' } = this.opInfo
    this.store('operator', '修改用户名', () => user.changeOpName({ opname }))
  }

  private store(name: string, doing: string, send: () => Promise<unknown>) {
    this.saving = this.exclusive(name, async () => {
      await send()
      this.dataChanged = false
      this.showMessage(`${doing}成功`)
    }, `${doing}失败`)
  }

  onChooseAttachment(images: { tempPath: string }[]) {
    void this.exclusive('logo', async () => {
      const [file] = await request.uploader(images)
      if (!file) return
      this.userInfo.logoimg = file.url
      await user.saveConfigDataSource({ _companyinfo: { logoimg: file.url, oldlogoimg: this.userInfo.oldlogoimg } })
      this.showMessage('修改公司图片成功')
    }, '修改公司图片失败')
  }

  changeUserPhone() {
    this.openView('bindphone')
  }

  /** A newly bound phone takes the place of the old one. */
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

  /** Whoever shows the names next asks for them at once: they wait for one that is just being stored. */
  protected override async mayLeave() {
    await this.saving
    return super.mayLeave()
  }

  async clickSure() {
    if (await this.mayLeave()) this.finish()
  }
}
