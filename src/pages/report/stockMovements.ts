import type { ListReply } from '@/base/ListStore'

/** The stock from before the period comes as a row of its own, which is no movement. */
export const movementsOnly = (reply: ListReply): ListReply =>
  ({ ...reply, datasource: reply.datasource?.filter(({ billcode }) => billcode !== '此前余额') })
