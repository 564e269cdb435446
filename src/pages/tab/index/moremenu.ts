/*
 * Puts the entries that config.getShowMenu returns under three titled, coloured sections and opens
 * the page whose name an entry hands over.
 */
import { BasePage } from '@/base/BasePage'
import { config } from '@/core/config'
import { defaultBaseInfoMenu, defaultFundMenu, defaultStockMenu } from './defaultMenus'

export class MoreMenu extends BasePage {
  /**
   * Nothing is kept between reads: each one asks config again.
   */
  get sections() {
    return [
      { title: '仓库管理', color: '#6FAFED', entries: config.getShowMenu(defaultStockMenu) },
      { title: '资金管理', color: '#6ECFF2', entries: config.getShowMenu(defaultFundMenu) },
      { title: '其它', color: '#4AC8C5', entries: config.getShowMenu(defaultBaseInfoMenu) },
    ]
  }

  onClickMenu(pagename: string) {
    this.openView(pagename)
  }
}
