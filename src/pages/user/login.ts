import { BasePage } from '@/base/BasePage'
import { config } from '@/core/config'
import { relaunchPage } from '@/core/navigation'
import { hideLoading, showLoading } from '@/platform/feedback'
import { readStored, writeStored } from '@/platform/storage'
import { isApiResult, isSilent, NoAnswer } from '@/services/ApiResult'
import { Request } from '@/services/request'
import { sysConfigService } from '@/services/sysConfigService'
import { leaveSession } from '@/services/session'
import { type LoginData, user } from '@/services/user'
import { showWaiting } from '@/services/waiting'

const AUTO_LOGIN_DELAY = 1000
const HOME_DELAY = 1000

export class Login extends BasePage {
  override title = '登录'
  phonenumber = ''
  password = ''
  showRegisterBtn = false

  /** The operator is being signed in, or the session's data is loading: further taps do nothing. */
  busy = false
  /** Why the automatic sign-in did not open the app, although the stored sign-in still holds. */
  interrupted = ''
  /** The service is being asked whether the stored sign-in still holds. */
  checking = false
  private cancelAutoLogin?: () => void
  private statusCheck?: AbortController

  override onReady() {
    super.onReady()
    this.cancelAutoLogin = this.after(AUTO_LOGIN_DELAY, this.autoLogin)
    void this.decideRegisterLink()
  }

  /** On iOS the service decides whether the app may offer registration. */
  private async decideRegisterLink() {
    if (config.getCurrentPlatform() !== 'ios') {
      this.showRegisterBtn = true
      return
    }
    const { data } = await Request.post<{ showreg?: unknown }>('regstatus', { v: Request.appVersion })
    this.showRegisterBtn = Boolean(data?.showreg)
  }

  async autoLogin() {
    const pwdsign = readStored('_pwdsign')
    // What is stored may be the sign-in of another window, which has ended the session of this one.
    if (!pwdsign || !Request.s) return
    this.checking = true
    const { signal } = this.statusCheck = new AbortController()
    // Without a mask the operator can sign in by hand meanwhile.
    showLoading('检查登陆状态...', { mask: false })
    try {
      const platform = ['ios', 'android'].includes(config.getCurrentPlatform()) ? '手机APP' : '微信'
      const { data } = await user.doCheckLoginStatus({ refreshlogintime: true, platform, pwdsign }, { signal })
      if (data?.online && !data.changedpwd) {
        await this.doLoadDataAfterLogin()
        return
      }
      hideLoading()
      this.interrupted = ''
      this.showMessage('登陆信息已失效，请手动登陆')
      Request.clearLocalStorage()
      // The service may still accept the session itself: another window may hold a half-written bill.
      leaveSession()
    }
    catch (error) {
      if (!isApiResult(error)) throw error
      if (isSilent(error)) return
      this.interrupted = error instanceof NoAnswer ? '没有收到答复，您的登录仍然有效' : error.msg || '网络错误'
    }
    finally {
      this.checking = false
      if (!signal.aborted) hideLoading()
    }
  }

  async toLogin() {
    await this.signIn(() => user.login({ username: this.phonenumber, pwd: this.password, usecompany: 0, accounttype: 0 }))
  }

  async onExperienceLogin() {
    await this.signIn(() => user.experienceLogin(), '当前不能体验')
  }

  private async signIn(call: () => ReturnType<typeof user.login>, fallback?: string) {
    if (this.busy) return
    this.busy = true
    this.stopAutoLogin()
    const endWaiting = showWaiting()
    try {
      const { data } = await call()
      Request.setToken(data?.s, data?.tok)
      if (data?.type !== 'success') {
        this.showMessage(data?.msg || fallback || '网络错误')
        return
      }
      this.rememberLogin(data)
      fallback = undefined
      await this.doLoadDataAfterLogin()
    }
    catch (error) {
      this.showFailure(error, fallback)
    }
    finally {
      endWaiting()
      this.busy = false
    }
  }

  /** Ends the automatic sign-in and its indicator. If it were answered later, a "logoff" would end the new sign-in, too. */
  private stopAutoLogin() {
    this.cancelAutoLogin?.()
    this.statusCheck?.abort()
    hideLoading()
  }

  private rememberLogin(data: LoginData) {
    writeStored('_productv', data.productv ?? '')
    writeStored('_username', data.userinfo?.username ?? '')
    writeStored('_pwdsign', data.pwdsign ?? '')
    writeStored('loginstatus', true)
  }

  /** Opens the home tab once everything is loaded that its menus and figures need. */
  async doLoadDataAfterLogin() {
    this.busy = true
    try {
      await this.loadSessionData()
      await this.pause(HOME_DELAY)
      // Opening the tabs anew makes sure that nothing of an earlier operator shows again.
      relaunchPage({ url: '/pages/tab/index/index' })
    }
    finally {
      this.busy = false
    }
  }

  private async loadSessionData() {
    showLoading('初始化数据..')
    try {
      const [current, cfg, funcs, powers] = await Promise.all([
        user.getCurrentUserInfo(),
        sysConfigService.getErpCfg(),
        sysConfigService.getAllFuncs(),
        sysConfigService.getPowers(),
      ])
      config.setCurentUser(current.data)
      config.setErpCfg(cfg.data)
      config.setAllFuncs(funcs.data)
      config.setAllPowers(powers.data)
    }
    finally {
      hideLoading()
    }
  }

  override onPageResult(data: unknown, viewname: string) {
    super.onPageResult(data, viewname)
    const result = (data ?? {}) as { phonenumber?: string, password?: string, username?: string, pwd?: string }
    if (viewname === 'bindphone') {
      this.phonenumber = result.username ?? ''
      this.password = result.pwd ?? ''
      return
    }
    if (result.phonenumber) this.phonenumber = result.phonenumber
    if (result.password) this.password = result.password
  }

  resetPwd() {
    this.leaveFor('bindphone', { resetPwdAndOp: true })
  }

  toregister() {
    this.leaveFor('register')
  }

  /** The automatic sign-in ends first: it would take the operator from the opened form to the home tab. */
  private leaveFor(view: string, data?: object) {
    if (this.busy) return
    this.stopAutoLogin()
    this.openView(view, data)
  }
}
