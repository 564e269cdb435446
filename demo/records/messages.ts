/** The kinds of notices, by which the message centre sorts them. */
export const noticeTypes = ['saleorder_submit', 'buyorder_submit', 'mallorder_submit', 'manage_submit'] as const
export type NoticeType = typeof noticeTypes[number]

export type Message = {
  id: number
  msgtype: NoticeType
  title: string
  /** 1 if the message has been read. */
  flag: number
  modifytime: string
  /** The bill or the days that the message opens, as JSON. */
  param: string
}
