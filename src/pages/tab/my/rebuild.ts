import { BasePage } from '@/base/BasePage'
import { NoAnswer } from '@/services/ApiResult'
import request from '@/services/request'

/** What can be cleared besides the bills, each with what can't be kept without it. */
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
 * A rebuild was sent and has not been answered: it may still run, or be done. Known here and not by the page,
 * which can be left and opened again meanwhile.
 */
let unanswered = false

/** Clears the company's bills, and whatever else the operator chooses. */
export class Rebuild extends BasePage {
  override title = '系统重建'
  password = ''
  passwordconfirm = ''
  /** Chosen by hand. What another choice takes along is not: it goes when that one goes. */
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
      // Until the page has gone, another tap would clear what others enter meanwhile.
      await this.pause(2000)
      this.onBackClick()
    })
  }

  private async send() {
    const before = unanswered
    unanswered = true
    try {
      const reply = await request.store<{ result?: string } | undefined>('qx.erp.bll.profilerebuilder.reuild', this.defaultQueryParams)
      unanswered = false
      return reply
    }
    catch (error) {
      // A refusal of this one says nothing about the one before.
      unanswered = before || error instanceof NoAnswer
      throw error
    }
  }
}
