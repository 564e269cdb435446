/*
 * Creates an account from a phone number, an SMS code and a password typed twice.
 * `GainIdentifyCode` comes first: it keeps the `smscode_s` of the reply, which `register` later
 * sends along with the typed `identCode`. `toRegister` checks the input and runs `register`
 * through `exclusive`; success finishes the page with the phone number and password.
 */
import { CodePage } from '@/base/CodePage'
import { config } from '@/core/config'
import { hideLoading, showLoading, showToast } from '@/platform/feedback'
import { user } from '@/services/user'

/**
 * One matching form is enough. For 010-62345678 it is the first: area code `010-`, then a 6 and
 * seven more digits.
 */
const phoneForms = [
  /^(0\d{2,3}-)?([2-9]\d{6,7})+(-\d{1,4})?$/,
  /^(\(\d{3}\)|\d{3}-)?1[3-9]\d{9}$/,
  /^400-\d{3}-\d{4}(.\d{1,4})?$/,
]

export class Register extends CodePage {
  override title = '注册'
  identCode = ''
  password = ''
  surepassword = ''
  isAgreepro = false
  /** Names the code that the service has sent, and goes back with what was typed. */
  smscode_s = ''

  /** Messages show at the top, over the logo. In the middle they would cover the fields that they are about. */
  override showMessage(text: string | undefined) {
    showToast(text, { mask: true, high: true })
  }

  async GainIdentifyCode() {
    if (!this.phonenumber) return this.showMessage('请输入电话号码')
    if (this.isGain) return
    if (!phoneForms.some(form => form.test(this.phonenumber))) return this.showMessage('电话号码格式不正确')
    // Starts before the request, so the countdown also covers the wait; a reply without
    // `smscode_s` ends it again.
    this.startCountDown()
    try {
      const { data } = await user.getSMS({ cellphone: this.phonenumber, type: 'register', isappregister: 1 })
      if (data?.smscode_s) {
        this.smscode_s = data.smscode_s
        return
      }
      this.endCountDown()
      // Shows nothing when the reply has no `msg`, since `showToast` skips a missing text.
      this.showMessage(data?.msg)
    }
    catch (error) {
      this.showFailure(error)
    }
  }

  async toRegister() {
    const { phonenumber, identCode, password, surepassword } = this
    if (!phonenumber || !identCode || !password || !surepassword || !this.isAgreepro) return this.showMessage('请完善信息！')
    if (password !== surepassword) return this.showMessage('两次密码不一致！')
    await this.exclusive('register', this.register)
  }

  private async register() {
    const { phonenumber, password } = this
    showLoading('注册中....')
    try {
      const { data } = await user.register({
        cellphone: phonenumber,
        smscode: this.identCode,
        smscode_s: this.smscode_s,
        password,
        openid: this._request_params.openid ?? 0,
        platform: this._request_params.platform ?? '',
        industry: 0,
        business: 0,
        staff_size: 0,
        fromhost: config.getCurrentPlatform(),
        parentid: 0,
        sourceflag: 32,
      })
      if (!data?.success) return this.showMessage(data?.msg || '注册失败')
      this.finishWith('注册成功，点击登录', { phonenumber, password })
    }
    finally {
      // Leaves a refusal on display: its toast has already replaced the loading indicator, and
      // `hideLoading` ends only the latter. A rejected request passes here too, then goes on to
      // the caller.
      hideLoading()
    }
  }

  openLicense(type: 'service' | 'private') {
    this.openView('license', { type })
  }

  toLogin() {
    this.openView('login')
  }
}
