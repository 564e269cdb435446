import type { ListReply } from '@/base/ListStore'

/** The power code of what goes in and out. */
export const MOVEMENTS = 2504

/** The stock from before the period comes as a row of its own, which is no movement. */
export const movementsOnly = (reply: ListReply): ListReply =>
  ({ ...reply, datasource: reply.datasource?.filter(({ billcode }) => billcode !== '此前余额') })
