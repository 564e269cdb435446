import { BasePage } from '@/base/BasePage'
import type { PageQuery } from '@/platform/pages'

/** Shows a picture of the print. Its address contains the session key: use it for nothing but the picture. */
export class PrintPreview extends BasePage {
  override title = '打印预览'
  src = ''
  state: 'loading' | 'loaded' | 'failed' = 'loading'

  override onLoad(query?: PageQuery) {
    super.onLoad(query)
    this.src = this._request_params.src ?? ''
  }
}
