import { BasePage } from '@/base/BasePage'

/** A sketch of a filter for the operation logs. What is chosen here filters no list yet. */
export class LogScreen extends BasePage {
  override title = '筛选'
  date = '2019-06-20'
  operator = ''
  pickerShow = false
  readonly operators = [1, 2, 3, 4].map(number => ({ fullname: `操作员${number}` }))
  readonly types = ['资料修改', '资料添加', '资料删除', '资料恢复', '修改配置', '权限变更', '登录'].map((text, at) => ({ id: String(at + 1), text }))
  checkedArr: string[] = []

  bindOperatorChange({ fullname }: { fullname: string }) {
    this.operator = fullname
  }

  clickBill(id: string) {
    this.checkedArr = this.checkedArr.includes(id) ? this.checkedArr.filter(other => other !== id) : [...this.checkedArr, id]
  }
}
