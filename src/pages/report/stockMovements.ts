import type { ListReply } from '@/base/ListStore'

/** The code of the power to see stock movements. */
export const MOVEMENTS = 2504

/** Leaves out the row with the stock from before the period, which is no movement. */
export const movementsOnly = (reply: ListReply): ListReply =>
  ({ ...reply, datasource: reply.datasource?.filter(({ billcode }) => billcode !== '此前余额') })
