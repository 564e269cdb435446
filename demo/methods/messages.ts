/*
 * Lists a company's messages page by page and sets their flag. Both ways go through seesMessage,
 * so an operator can neither read nor flag a message that isn't shown to them.
 */
import { seesMessage } from '../books/notices'
import { text } from '../fields'
import { listQuery, pageOf } from '../listing'
import type { Call, Methods } from '../method'

/** The operator's messages, newest first, read ones included. */
function list({ company, operator, data }: Call) {
  const query = listQuery(data)
  const msgtype = text(query.condition.msgtype)
  const messages = company.messages.filter(message =>
    (!msgtype || message.msgtype === msgtype) && seesMessage(company, operator, message))
  // Sorting happens in place, but on the array that filter made, so the company's own order stays.
  // Messages with equal times are ordered by descending id.
  messages.sort((one, other) => one.modifytime < other.modifytime ? 1 : one.modifytime > other.modifytime ? -1 : other.id - one.id)
  return pageOf(messages, query)
}

export const messageMethods: Methods = {
  'qx.erp.bll.api.messageserver.getmessagelist': list,
  'qx.erp.bll.api.messageserver.getmessagelist_tf': list,

  'qx.erp.bll.api.messageserver.setmessagesflag'({ company, operator, data }) {
    const ids = Array.isArray(data.id) ? data.id.map(String) : [text(data.id)]
    const found = company.messages.filter(message => ids.includes(String(message.id)) && seesMessage(company, operator, message))
    for (const message of found) message.flag = Number(data.flag) ? 1 : 0
    // False if no id matched a message that this operator sees.
    return { success: found.length > 0 }
  },
}
