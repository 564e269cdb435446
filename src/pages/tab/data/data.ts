import { BasePage } from '@/base/BasePage'

export class DataTab extends BasePage {
  override title = '经营分析'
}
