import type { PageQuery } from '@/platform/pages'
import { CodePage } from '@/base/CodePage'
import { user } from '@/services/user'

/** Binds a phone to the operator who is signed in, or replaces a forgotten password. */
export class BindPhone extends CodePage {
  override title = '绑定手机'
  resetPwdAndOp = false
  smscode = ''
  password = ''
  /** The characters that the operator reads in the picture. */
  vcode = ''
  /** The picture as base64 text. */
  img = ''

  // Tokens of the service. Each is sent back together with the code to which it belongs.
  private vcode_s = ''
  private smscode_s = ''
  private md5n = ''

  get oktext() {
    return this.resetPwdAndOp ? '重置密码' : '绑定'
  }

  override onLoad(query?: PageQuery) {
    super.onLoad(query)
    if (!this._request_params.resetPwdAndOp) return
    this.resetPwdAndOp = true
    this.title = '忘记密码'
    void this.refreshCode()
  }

  async refreshCode() {
    const { data } = await user.getImgCode()
    if (!data?.img) return
    this.img = data.img
    this.vcode_s = data.vcode_s ?? ''
  }

  async getcode() {
    if (!this.phonenumber || this.isGain) return
    if (this.resetPwdAndOp && !this.vcode) return this.showMessage('图形验证码不能为空')
    this.startCountDown()
    try {
      await (this.resetPwdAndOp ? this.sendResetCode() : this.sendBindingCode())
    }
    catch (error) {
      this.showFailure(error, '获取验证码失败')
    }
  }

  private async sendResetCode() {
    const { vcode, vcode_s, phonenumber } = this
    const { data } = await user.getSMS({ vcode, vcode_s, cellphone: phonenumber, type: 'resetpwd' })
    if (data?.smscode_s) this.smscode_s = data.smscode_s
    else this.showMessage(data?.msg || '获取验证码失败')
  }

  private async sendBindingCode() {
    const { data } = await user.getSmsVerifyCode({ phonenumber: this.phonenumber })
    this.md5n = data?.md5n ?? ''
  }

  async bindphone() {
    if (!/^1[3-9]\d{9}$/.test(this.phonenumber)) return this.showMessage('手机号码有误，请重填！')
    // An empty new password would leave the account open to anybody who knows the phone number.
    if (!this.smscode || (this.resetPwdAndOp && !this.password)) return this.showMessage('请输入信息！')
    if (this.resetPwdAndOp) await this.exclusive('save', this.reset)
    else await this.exclusive('save', this.bind, '绑定手机号失败')
  }

  private async reset() {
    const { phonenumber, password, smscode, smscode_s } = this
    const { data } = await user.resetSysPwd({ cellphone: phonenumber, password, smscode, smscode_s })
    if (data?.success) this.finish({ username: phonenumber, pwd: password })
    else this.showMessage(data?.msg || '重置密码失败')
  }

  private async bind() {
    const { phonenumber, smscode, md5n } = this
    const { msg } = await user.bindPhoneNumber({ chckcode: smscode, phonenumber, md5n })
    this.finishWith(msg || '帮定手机号成功', { phone: phonenumber })
  }
}
