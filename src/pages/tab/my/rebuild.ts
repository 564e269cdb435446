import { BasePage } from '@/base/BasePage'
import { NoAnswer } from '@/services/ApiResult'
import { Request } from '@/services/request'

/** What can be cleared besides the bills. `takes` lists what can't be kept once an entry is cleared. */
const rebuildMenu = [
  { value: 'draft', name: '单据草稿' },
  { value: 'inistock', name: '库存期初' },
  { value: 'iniarap', name: '往来期初' },
  { value: 'iniaccount', name: '银行现金期初' },
  { value: 'goods', name: '商品', takes: ['draft', 'inistock'] },
  { value: 'dealer', name: '往来单位', takes: ['draft', 'iniarap', 'dhop'] },
  { value: 'dhop', name: '买家账号', takes: ['draft'] },
  { value: 'clerk', name: '职员', takes: ['draft', 'op', 'dhop'] },
  { value: 'op', name: '操作员', takes: ['draft'] },
]

/**
 * A rebuild was sent and no answer has come: it may still run, or be done. This can't be a field of the page,
 * which the operator may leave and open again meanwhile.
 */
let unanswered = false

/** Clears the company's bills, and other records that the operator chooses. */
export class Rebuild extends BasePage {
  override title = '系统重建'
  password = ''
  passwordconfirm = ''
  /** The entries that the operator tapped, without those that these take along. */
  private picked: string[] = []

  get disabled() {
    return rebuildMenu.filter(({ value }) => this.picked.includes(value)).flatMap(({ takes = [] }) => takes)
  }

  get options() {
    return rebuildMenu.map(({ value, name }) => {
      const disabled = this.disabled.includes(value)
      return { value, name, disabled, checked: disabled || this.picked.includes(value) }
    })
  }

  clickBill({ value, checked, disabled }: { value: string, checked: boolean, disabled: boolean }) {
    if (disabled) return
    this.picked = checked ? this.picked.filter(other => other !== value) : [...this.picked, value]
    this.picked = this.picked.filter(other => !this.disabled.includes(other))
  }

  get defaultQueryParams() {
    const flags = Object.fromEntries(this.options.map(({ value, checked }) => [value, checked]))
    const kept = ['draft', 'inistock', 'dhop', 'iniarap', 'op'].map(value => [`${value}enable`, !flags[value]])
    return {
      pagetype: 'erp',
      password: this.password,
      passwordconfirm: this.passwordconfirm,
      ...Object.fromEntries(kept),
      membercardenable: false,
      ...flags,
    }
  }

  clickSure() {
    if (!this.password) return this.showMessage('请输入登录密码！')
    if (!this.passwordconfirm) return this.showMessage('请输入确认密码！')
    if (this.password !== this.passwordconfirm) {
      this.password = this.passwordconfirm = ''
      return this.showMessage('登录密码和确认密码不一致，请重新输入!')
    }
    return this.exclusive('rebuild', async () => {
      if (unanswered && !await this.agrees({
        content: '上次重建没有收到服务器的答复，可能还在进行或已经完成。再次重建会清除之后录入的数据。', confirmText: '再次重建',
      })) return
      const { data } = await this.send()
      if (data?.result !== 'ok') return
      this.showMessage('重建成功！')
      // Keeps the button locked until the page closes: a second rebuild would clear what colleagues have entered since.
      await this.pause(2000)
      this.onBackClick()
    })
  }

  private async send() {
    const before = unanswered
    unanswered = true
    try {
      const reply = await Request.store<{ result?: string } | undefined>('qx.erp.bll.profilerebuilder.reuild', this.defaultQueryParams)
      unanswered = false
      return reply
    }
    catch (error) {
      // A refusal ends this rebuild, but an earlier one without an answer may still run.
      unanswered = before || error instanceof NoAnswer
      throw error
    }
  }
}
