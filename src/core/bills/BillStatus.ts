export const BillStatus = {
  Draft: 10,
  /** An order from the company's online shop that waits for its audit. */
  ShopOrder: 11,
  Cancel: 19,
  Post: 20,
} as const

export type BillStatus = typeof BillStatus[keyof typeof BillStatus]
