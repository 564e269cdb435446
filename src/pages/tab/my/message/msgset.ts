import { BasePage } from '@/base/BasePage'

/** Whether the operator gets a daily overview, and when. The service can't store this yet: closing the page forgets it. */
export class MessageSettings extends BasePage {
  override title = '消息设置'
  checked = true
  /** "08:30" */
  time = ''

  changeInfo(on: boolean) {
    this.checked = on
  }
}
