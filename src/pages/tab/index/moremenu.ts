import { BasePage } from '@/base/BasePage'
import { config } from '@/core/config'
import { defaultBaseInfoMenu, defaultFundMenu, defaultStockMenu, type GlyphEntry } from './defaultMenus'

export class MoreMenu extends BasePage {
  stockmenu: GlyphEntry[] = []
  fundmenu: GlyphEntry[] = []
  baseinfomenu: GlyphEntry[] = []

  get sections() {
    return [
      { title: '仓库管理', color: '#6FAFED', entries: this.stockmenu },
      { title: '资金管理', color: '#6ECFF2', entries: this.fundmenu },
      { title: '其它', color: '#4AC8C5', entries: this.baseinfomenu },
    ]
  }

  override onShow() {
    super.onShow()
    this.stockmenu = config.getShowMenu(defaultStockMenu)
    this.fundmenu = config.getShowMenu(defaultFundMenu)
    this.baseinfomenu = config.getShowMenu(defaultBaseInfoMenu)
  }

  onClickMenu(pagename: string) {
    this.openView(pagename)
  }
}
