import { BasePage } from '@/base/BasePage'

export class ScanTab extends BasePage {
  override title = '扫描'
}
