import { dayFrom } from '../dates'
import { Cancelled, Draft } from '../records/bills'
import type { Company } from '../records/company'
import { fillShop, restock, sendBack } from './buying'
import { countShelf } from './counting'
import { deliverRest } from './delivering'
import { Desk } from './desk'
import { carryToBank, collect, expenses, pay } from './paying'
import { orderOnline, sell, takeBack } from './selling'

/** Makes up the bills of each day, from `first` until now. */
export function trade(company: Company, first: Date, now: Date) {
  const desk = new Desk(company)
  // Operators may have deleted all of their products, customers or suppliers.
  if (![desk.items, desk.customers, desk.suppliers].every(rows => rows.length)) return
  const today = dayFrom(now, 0)
  for (let day = first; day < today; day = dayFrom(day, 1)) workDay(desk, day, hour(day, 8.5), hour(day, 17.75))
  // Even early in the morning, before the shop opens, today has some sales to look at.
  workDay(desk, today, Math.min(hour(today, 8.5), (today.getTime() + now.getTime()) / 2), now.getTime())
}

/** Makes up bills that aren't posted: drafts, a cancelled bill and an order from the online shop. */
export function leaveUnfinished(company: Company, now: Date) {
  const desk = new Desk(company)
  desk.clock = now
  sell(desk, { status: Draft, remark: '客户待确认数量' })
  sell(desk, { status: Draft })
  orderOnline(desk)
  sell(desk, { status: Cancelled, remark: '开错客户，作废' })
}

const hour = (day: Date, hours: number) => day.getTime() + hours * 3_600_000

function workDay(desk: Desk, day: Date, opens: number, closes: number) {
  const { dice } = desk
  const weekday = day.getDay()
  const work = [() => deliverRest(desk)]
  if (weekday === 1 || weekday === 4) work.push(...desk.suppliers.map(supplier => () => restock(desk, supplier)))
  if (weekday === 2 || weekday === 5) work.push(() => fillShop(desk))
  const sales = weekday === 0 ? dice.between(4, 6) : dice.between(6, 11)
  for (let sale = 0; sale < sales; sale++) work.push(() => sell(desk))
  if (dice.chance(0.3)) work.push(() => takeBack(desk))
  for (let visits = dice.between(1, 2); visits > 0; visits--) work.push(() => collect(desk))
  if (weekday === 3) work.push(...desk.suppliers.map(supplier => () => pay(desk, supplier)))
  if (weekday === 5 && dice.chance(0.7)) work.push(() => sendBack(desk))
  work.push(...expenses(desk, day))

  const pause = (closes - opens) / work.length
  work.forEach((job, at) => {
    desk.clock = new Date(opens + pause * (at + dice.roll()))
    job()
  })
  if (weekday === 1) carryToBank(desk)
  if (weekday === 3) countShelf(desk)
}
