/** Money is added up in whole cents: a sum of decimals drifts. */
export const cents = (yuan: number) => Math.round(yuan * 100)

export const yuan = (cents: number) => cents / 100

export const sumMoney = (amounts: Iterable<number>) => {
  let sum = 0
  for (const amount of amounts) sum += cents(amount)
  return yuan(sum)
}
