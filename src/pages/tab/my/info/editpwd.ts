import { BasePage } from '@/base/BasePage'
import { user } from '@/services/user'

/** Changes the password of the operator who is signed in. */
export class EditPwd extends BasePage {
  override title = '重置密码'
  oldpwd = ''
  pwd = ''
  surepwd = ''

  reset() {
    if (this.pwd !== this.surepwd) return this.showMessage('两次输入密码不一样')
    return this.exclusive('save', async () => {
      await user.resetPwd({ oldpwd: this.oldpwd, pwd: this.pwd })
      // The page closes, as the old password in its form no longer holds.
      this.finishWith('修改密码成功')
    })
  }
}
