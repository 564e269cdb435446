import request from './request'

interface MessageRow { flag?: unknown }

const unreadQuery = {
  reportparam: { orders: '', parid: 0, pagetype: 'erp', displaytype: 'tree', pagerow: 10000, pagenumber: 0 },
  conditionparam: { flag: false, showline: true },
}

/** How many of the operator's messages are unread; nothing when the reply holds no list. */
export async function countUnread(): Promise<number | undefined> {
  const { data } = await request.post<{ datasource?: MessageRow[] }>('qx.erp.bll.api.messageserver.getmessagelist', unreadQuery)
  return data?.datasource?.filter(({ flag }) => flag != null && Number(flag) === 0).length
}
