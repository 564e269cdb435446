import type { Row } from '@/base/BasePage'
import { showToast } from '@/platform/feedback'
import { baseinfoService } from '@/services/baseinfoService'
import { firstRows } from '@/services/paging'
import { RecordSender } from '../baseinfo/RecordSender'
import { NameSelector } from './NameSelector'

const blank = () => ({ code: '', fullname: '', bankaccount: '', parentid: 0, parentfullname: '' })

/** Picks one of the accounts that hold the company's money; a missing bank account can be added. */
export class BankAccountSelector extends NameSelector {
  override title = '账户选择'
  override placeholder = '账户搜索'
  override target = 'qx.erp.bll.bas.account.search'
  override primaryKey = 'aid'
  override conditionparam: Row = {
    showtree: false, showline: false, root: '00000', underpnode: '0000100001,0000100002', searchkey: '',
    onlyshowscoped: false, jd: -1, showstop: false, shownegative: true,
  }

  override reportparam: Row = { ...firstRows }
  /** The dialog that adds an account is open. */
  adding = false
  quick = blank()
  /** If the service doesn't answer, the list behind the dialog shows whether the account was stored. */
  private sender = new RecordSender(() => this.showAdded(this.quick.fullname))

  showQuickAdd() {
    if (!this.operationStatus.add) {
      this.quick = blank()
      this.sender.forget()
    }
    this.adding = true
  }

  onAddConfirm() {
    const { quick } = this
    if (!quick.fullname) return this.showMessage('请录入账户名称!')
    return this.exclusive('add', async () => {
      // After a lost answer the account is sent again with the same code, so that the server refuses to store it twice.
      quick.code ||= await this.newCode()
      await this.sender.send({ data: quick, bastype: 'bank', isparent: false }, true)
      showToast('添加账户成功!')
      this.showAdded(quick.fullname)
      this.adding = false
    }, '添加账户失败')
  }

  private async newCode(): Promise<string> {
    const place = { parentid: 0, parentfullname: '', root: '0000100002' }
    const { data } = await baseinfoService.createaccountcode({ bastype: 'bank', data: place, nofilter: true })
    return data?.code ?? ''
  }
}
