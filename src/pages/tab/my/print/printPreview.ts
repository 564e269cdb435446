import { BasePage } from '@/base/BasePage'
import type { PageQuery } from '@/platform/pages'

/** Shows how a print will look. Its address holds the session and stands nowhere but in the picture. */
export class PrintPreview extends BasePage {
  override title = '打印预览'
  src = ''
  state: 'loading' | 'loaded' | 'failed' = 'loading'

  override onLoad(query?: PageQuery) {
    super.onLoad(query)
    this.src = this._request_params.src ?? ''
  }
}
