/** Money is added up in whole cents, because sums of decimals aren't exact. */
export const cents = (yuan: number) => Math.round(yuan * 100)

export const yuan = (cents: number) => cents / 100

export const sumMoney = (amounts: Iterable<number>) => {
  let sum = 0
  for (const amount of amounts) sum += cents(amount)
  return yuan(sum)
}

export const toMoney = (amount: number) => yuan(cents(amount))

/** Removes the rounding errors of a sum. Six decimals are kept, enough for a few pieces as part of a box. */
export const tidyQty = (qty: number) => Math.round(qty * 1e6) / 1e6 || 0

export const sumQty = (quantities: Iterable<number>) => {
  let sum = 0
  for (const qty of quantities) sum += qty
  return tidyQty(sum)
}
