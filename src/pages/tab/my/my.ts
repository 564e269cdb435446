import { BasePage } from '@/base/BasePage'

export class SettingsTab extends BasePage {
  override title = '设置'
}
