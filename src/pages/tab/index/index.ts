import { BasePage } from '@/base/BasePage'

export class HomeTab extends BasePage {
  override title = '首页'
}
