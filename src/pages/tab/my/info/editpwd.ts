import { BasePage } from '@/base/BasePage'
import { user } from '@/services/user'

/** Gives the operator who is signed in another password. */
export class EditPwd extends BasePage {
  override title = '重置密码'
  oldpwd = ''
  pwd = ''
  surepwd = ''

  reset() {
    if (this.pwd !== this.surepwd) return this.showMessage('两次输入密码不一样')
    return this.exclusive('save', async () => {
      await user.resetPwd({ oldpwd: this.oldpwd, pwd: this.pwd })
      // The old password would be refused, were it sent again.
      this.finishWith('修改密码成功')
    })
  }
}
