import type { Row } from '@/base/BasePage'
import { Unanswered } from '@/base/Unanswered'
import { date } from '@/core/formatter'
import { typedNumber } from '@/core/typedNumber'
import { billService, type FundTransfer } from '@/services/billService'
import { firstPage } from '@/services/paging'
import { ReportBase } from './ReportBase'

interface FundBalanceRow {
  aid: number
  afullname: string
  _total: number
}

const blank = (): FundTransfer => ({ aoutfullname: '', aoutid: '', ainfullname: '', ainid: '', ainnode: '', money: '', remark: '' })

/** The balances of the company's accounts. Money is transferred from one to another here. */
export class FundBalance extends ReportBase<FundBalanceRow> {
  override title = '资金余额'
  override pageId = 'finance_cash_bank'
  override conditionparam: Row = {
    billtype: '2411', beginmodifydate: '1900-01-01 00:00:00', endmodifydate: `${date(new Date(), 'yyyy-MM-dd')} 23:59:59`,
    reconciliationtype: 0, stage: '', showstop: 'false', isreconciliation: 0, anode: '', keywords: '',
  }

  override reportparam: Row = firstPage({ pagerow: 12 })
  /** The transfer dialog is open. */
  modalshow = false
  values = blank()
  private readonly unanswered = new Unanswered({ noun: '转账', warning: '请先核对账户余额，再次提交可能会重复转账。', again: '再次提交' })

  /** Opens the dialog for a new transfer. While one is on its way, the dialog shows that one. */
  showModal({ aid, afullname }: FundBalanceRow) {
    if (!this.operationStatus.transfer) this.values = { ...blank(), aoutid: aid, aoutfullname: afullname }
    this.modalshow = true
  }

  chooseAccount() {
    this.openSelector('bankaccount', {}, undefined, this.values, { ainid: 'aid', ainfullname: 'fullname', ainnode: 'tnode' })
  }

  onAddConfirm() {
    const { ainid, ainfullname, money } = this.values
    if (!ainid || !ainfullname) return this.showMessage('请先选择账户')
    if (!((typedNumber(money) ?? 0) > 0)) return this.showMessage('请输入正确的金额')
    return this.exclusive('transfer', async () => {
      if (!await this.unanswered.mayRepeat()) return
      const { data } = await this.unanswered.note(billService.transferMoney(this.values)).catch((error: unknown) => {
        // The balances show whether the transfer went through.
        if (this.unanswered.noted) this.doQuery()
        throw error
      })
      if (!data) return
      this.modalshow = false
      this.showMessage('转账成功')
      this.doQuery()
    }, '转账失败')
  }
}
