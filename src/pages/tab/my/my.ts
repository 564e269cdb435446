/*
 * Drives the settings tab: a menu filtered by powers, the company, the operator, the support
 * contact and the number of unread messages. Showing the tab starts four independent requests
 * through take, which gives a current answer to its use callback and a failure to that request's
 * own handler. The fields they fill change only when an answer brings data, so earlier values
 * survive a failure.
 */
import { BasePage } from '@/base/BasePage'
import { config } from '@/core/config'
import { relaunchPage } from '@/core/navigation'
import { callPhone } from '@/platform/phone'
import { readStored } from '@/platform/storage'
import { countUnread } from '@/services/messages'
import { Request } from '@/services/request'
import { getSettings } from '@/services/settings'
import { type CompanyInfo, type OperatorInfo, type ServiceContact, user } from '@/services/user'
import { tools } from '@/device/tools'
import type { GlyphEntry } from '../index/defaultMenus'

/**
 * An entry without a billtype shows whatever powers the operator has.
 */
const settingsMenu: readonly GlyphEntry[] = [
  { title: '参数设置', billtype: '201', icon: 'canshuguanli', pagename: 'systemconfig' },
  { title: '打印设置', billtype: '10030202', icon: 'dayinshezhi', pagename: 'print' },
  { title: '蓝牙设置', icon: 'lanya', pagename: 'bluetoothset' },
  { title: '系统重建', billtype: '204', icon: 'xitongchongjian', pagename: 'rebuild' },
  { title: '操作日志', billtype: '222', icon: 'caozuorizhi', pagename: 'systemlogs' },
  { title: '店铺设置', billtype: '53', icon: 'dianpushezhi', pagename: 'shopset' },
]

export class SettingsTab extends BasePage {
  override title = '设置'
  islogin = false
  userinfo: CompanyInfo = {}
  opInfo: OperatorInfo = {}
  contact: ServiceContact = {}
  NewmessageNo = 0

  get menu() {
    return config.getShowMenu(settingsMenu)
  }

  /**
   * An empty number falls back to the one in the settings. String is needed as the service may
   * send the digits as a number.
   */
  get servicePh() {
    return String(this.contact.cellphone || getSettings().servicePhone)
  }

  get qqnumber() {
    return this.contact.qq ?? ''
  }

  override onLoad() {
    super.onLoad()
    this.islogin = Boolean(readStored('loginstatus'))
  }

  override onShow() {
    void this.take(
      'company',
      user.getCompanyInfo(),
      ({ data }) => this.userinfo = data?._companyinfo ?? this.userinfo,
      error => this.showFailure(error, '获取用户信息失败'),
    )
    // Merges into opInfo; Object.assign skips an undefined detail, so an empty answer changes
    // nothing.
    void this.take(
      'operator',
      user.getOpConfig(),
      ({ data }) => Object.assign(this.opInfo, data?.detail),
      error => this.showFailure(error, '获取操作员信息失败'),
    )
    // Without an answer the contact received earlier stays, and nobody is told.
    void this.take('contact', user.getCustomerExclusiveService(), ({ data }) => this.contact = data ?? this.contact)
    void this.getMessage()
  }

  getMessage() {
    return this.take('unread', countUnread(), (count) => {
      // A count of 0 replaces the number but isn't spoken; only a missing count keeps the old one.
      this.NewmessageNo = count ?? this.NewmessageNo
      if (count) tools.speak(`您有${count}条新消息，请注意查收！`)
    }, error => this.showFailure(error))
  }

  /**
   * Errors from the call, from latest and from use all end in failed; without a handler they are
   * dropped.
   */
  private async take<T>(name: string, call: Promise<T>, use: (answer: T) => void, failed: (error: unknown) => void = () => {}) {
    try {
      use(await this.latest(name, call))
    }
    catch (error) {
      failed(error)
    }
  }

  openContact() {
    if (this.servicePh) this.control<{ show(): void }>('contact')?.show()
    else this.showMessage('暂无客服电话')
  }

  async callPhone() {
    // The bare name is the imported function, not this method.
    if (!await callPhone(this.servicePh)) this.showMessage('失败')
  }

  openQQ() {
    if (this.qqnumber) tools.openQQ(this.qqnumber)
  }

  /** The stored sign-in has to be gone before the login page opens, which would sign in with it. */
  logout() {
    Request.clearLocalStorage()
    Request.clearToken()
    relaunchPage({ name: 'login', data: {} })
  }
}
