/*
 * Shows one of two legal texts, chosen by the `type` the page is opened with: "service" gives the
 * terms and their title, and anything else leaves the privacy text.
 */
import { BasePage } from '@/base/BasePage'
import type { PageQuery } from '@/platform/pages'
import type { Agreement } from './agreements/Agreement'
import { privacy } from './agreements/privacy'
import { service } from './agreements/service'

export class License extends BasePage {
  override title = '隐私说明'
  type: 'private' | 'service' = 'private'

  get agreement(): Agreement {
    return this.type === 'service' ? service : privacy
  }

  override onLoad(query?: PageQuery) {
    super.onLoad(query)
    if (this._request_params.type !== 'service') return
    this.title = '服务条款'
    this.type = 'service'
  }
}
