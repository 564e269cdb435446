import { BasePage } from '@/base/BasePage'

export class BusinessTab extends BasePage {
  override title = '业务单据'
}
