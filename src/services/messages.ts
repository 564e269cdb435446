import { firstPage } from './paging'
import { Request } from './request'

/** A notice that the service keeps for the company. */
export interface MessageRecord {
  id: number
  msgtype: string
  title: string
  /** 1 once read. */
  flag?: number | null
  modifytime: string
  /** What the message is about: JSON with the id of a bill or with a period. */
  param: string
}

const SERVER = 'qx.erp.bll.api.messageserver.'

const unreadQuery = {
  reportparam: firstPage({ pagerow: 10000 }),
  conditionparam: { flag: false, showline: true },
}

/** `flag` is 0 or null until a message is read. A message that can't be marked as read has no `flag`, and doesn't count. */
export const isUnread = ({ flag }: Pick<MessageRecord, 'flag'>) => flag !== undefined && !flag

/** Gives nothing when the reply holds no list. */
export async function getMessages(): Promise<MessageRecord[] | undefined> {
  const { data } = await Request.post<{ datasource?: MessageRecord[] }>(`${SERVER}getmessagelist`, unreadQuery)
  return data?.datasource
}

export async function countUnread(): Promise<number | undefined> {
  return (await getMessages())?.filter(isUnread).length
}

export async function markRead({ id }: MessageRecord): Promise<boolean> {
  const { data } = await Request.post<{ success?: unknown }>(`${SERVER}setmessagesflag`, { id: [String(id)], flag: 1 })
  return Boolean(data?.success)
}
