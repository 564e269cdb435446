import type { Row } from '@/base/BasePage'
import { date } from '@/core/formatter'
import { markRead, type MessageRecord } from '@/services/messages'
import { ReportBase } from '../../../report/ReportBase'

interface MessageRow extends MessageRecord {
  /** The whole text shows, not only its first two lines. */
  isshowall?: boolean
}

/** The page that opens the bill of a message, by the message's type. */
const billViews: Record<string, string> = {
  saleorder_submit: 'saleorderdraft',
  buyorder_submit: 'buyorderdraft',
  mallorder_submit: 'shoporder',
}

/** The messages of one category, newest days first. */
export class PageHomeMsg extends ReportBase<MessageRow> {
  override title = '详细信息'
  override target = 'qx.erp.bll.api.messageserver.getmessagelist_tf'
  override groupField = 'modifytime'
  override groupEnable = true
  override sortFields = ['modifytime']

  /** Replaces the conditions of the base class: the service lists messages without a report id and a period. */
  override getParam() {
    const { type = '', title = this.title } = this._request_params
    this.title = title
    this.conditionparam = { msgtype: type, showline: true }
  }

  ShowAll(row: MessageRow) {
    row.isshowall = !row.isshowall
  }

  viewDetail(row: MessageRow) {
    if (!row.flag) void this.read(row)
    const about = parseParam(row.param)
    if (!about) return
    if (row.msgtype === 'manage_submit') {
      const day = date(row.modifytime, 'yyyy-MM-dd')
      const { begindate = day, enddate = day } = about
      this.openView('saledetail', { begindate, enddate, type: 'bill' })
    }
    // Without a bill's id the page would begin a new bill.
    else if (about.billid && billViews[row.msgtype]) this.openView(billViews[row.msgtype]!, { billid: about.billid })
  }

  /** Removes the mark "新". Success isn't announced, as the notice would cover the page that the message opens. */
  private async read(row: MessageRow) {
    try {
      if (await markRead(row)) row.flag = 1
    }
    catch (error) {
      this.showFailure(error)
    }
  }
}

function parseParam(text: string): Row | undefined {
  try {
    const record: unknown = JSON.parse(text || '{}')
    return record && typeof record === 'object' ? record : undefined
  }
  catch {
    return undefined
  }
}
