/*
 * Shows the app's version and looks for a newer one when asked. The last known result comes from
 * storage on load, and a check then replaces it.
 */
import { BasePage } from '@/base/BasePage'
import type { PageQuery } from '@/platform/pages'
import { readStored } from '@/platform/storage'
import { Request } from '@/services/request'
import { tools } from '@/device/tools'
import { offerUpdate } from '@/device/update'

export class About extends BasePage {
  override title = '关于'
  readonly version = Request.appVersion
  /** A check has found a newer version, now or earlier. */
  newer = false

  override onLoad(query?: PageQuery) {
    super.onLoad(query)
    // Anything but a stored true, such as a missing value, counts as no update.
    this.newer = readStored<boolean>('update_status') === true
  }

  checkIsNeedUpdate() {
    return this.exclusive('check', () => tools.checkNewVersion((record) => {
      this.newer = offerUpdate(record)
      if (!this.newer) this.showMessage('当前已经是最新版本了')
    }))
  }
}
