import { BasePage } from '@/base/BasePage'

/** Whether and when the day's overview comes. The service has no place for it yet: both last as long as the page. */
export class MessageSettings extends BasePage {
  override title = '消息设置'
  checked = true
  /** "08:30" */
  time = ''

  changeInfo(on: boolean) {
    this.checked = on
  }
}
