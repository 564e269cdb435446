import { RecordPageBase } from '@/base/RecordPageBase'
import { config as session } from '@/core/config'
import type { PageQuery } from '@/platform/pages'
import { user } from '@/services/user'

/** The functions that can be switched, by the service's names. */
const functions = {
  enable_receiveanddelivery_by_enterprice: '启用收发货',
  enablesalecutrate: '销售折扣',
  enablemuiltaaccountpayrec: '多账户收付款',
  support_buy_price_trace: '采购价格跟踪',
  support_price_trace: '销售价格跟踪',
}
type Switch = keyof typeof functions | 'deal1enable'

/** Switches functions on and off for the whole company. */
export class SystemConfig extends RecordPageBase {
  override title = '系统参数'
  readonly switches = Object.entries(functions).map(([key, label]) => ({ key: key as Switch, label }))
  config: Record<Switch, boolean> & { deal1name: string } = {
    deal1enable: false,
    deal1name: '',
    enable_receiveanddelivery_by_enterprice: false,
    enablesalecutrate: false,
    enablemuiltaaccountpayrec: false,
    support_buy_price_trace: false,
    support_price_trace: false,
  }

  /** The save button shows. It hides while the attribute's name is typed, as the phone's keyboard leaves little room. */
  showbut = true

  protected override get input() {
    return this.config
  }

  override onLoad(query?: PageQuery) {
    super.onLoad(query)
    void this.loadRecord(() => user.getConfigDataSource({ data: Object.keys(this.config) }), ({ detail }) => {
      for (const key of Object.keys(this.config) as Switch[]) this.config[key] = detail?.[key] === 'true'
      this.config.deal1name = detail?.deal1name ?? ''
    })
  }

  clickDealenable(key: Switch) {
    this.config[key] = !this.config[key]
  }

  clickArg(on: boolean, key: Switch) {
    this.config[key] = on
  }

  propfocus() {
    this.showbut = false
  }

  propblur() {
    this.after(400, () => this.showbut = true)
  }

  onSave() {
    return this.exclusive('save', async () => {
      await user.saveConfigDataSource({ _companyinfo: {}, detail: this.config })
      this.setDataChanged(false)
      this.showMessage('保存成功')
      // The service needs a moment to apply the switches. A plain timer outlives the page: menus and bills need them, too.
      setTimeout(() => session.getErpCfg(true), 1000)
    })
  }
}
