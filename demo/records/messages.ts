/** The kinds of notices that the message centre sorts by. */
export const noticeTypes = ['saleorder_submit', 'buyorder_submit', 'mallorder_submit', 'manage_submit'] as const
export type NoticeType = typeof noticeTypes[number]

export type Message = {
  id: number
  msgtype: NoticeType
  title: string
  /** 1 once read. */
  flag: number
  modifytime: string
  /** JSON of what the message leads to. */
  param: string
}
