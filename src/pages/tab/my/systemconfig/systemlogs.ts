import type { Row } from '@/base/BasePage'
import { ReportBase } from '../../../report/ReportBase'

interface OperationLogRow {
  opusername: string
  opcfullname: string
  comment: string
  modifytime: string
}

/** What operators changed, and when they signed in. */
export class SystemLogs extends ReportBase<OperationLogRow> {
  override target = 'qx.erp.bll.cfg.oplogs.getoplogs'
  override sortFields = ['modifytime']
  override groupField = 'modifytime'
  override groupEnable = true
  override conditionparam: Row = this.getDefaultConditionParam()

  override getDefaultConditionParam() {
    return { begindate: this.defaultBeginDate, enddate: this.defaultEndDate, cfullname: '', optypes: '0', showline: true, keywords: '' }
  }

  /** `optypes` is "0" until a type is chosen, and "-1" for all types: neither hides any log. */
  override get filtered() {
    const { cid, optypes } = this.liststore.conditions
    return Boolean(cid) || !['0', '-1'].includes(String(optypes ?? 0))
  }

  chooseOperator() {
    this.openSelector('clerk', {}, undefined, this.conditionparam, { cid: 'cid', cfullname: 'fullname' })
  }
}
