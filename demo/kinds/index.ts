import { needView, type Call } from '../method'
import { banks, fees, incomes } from './accounts'
import { attributeGroups, attributes } from './attributes'
import { customers, levels, suppliers } from './dealers'
import { assortment, brands } from './goods'
import { kind, type AnyKind } from './kind'
import { clerks, roles } from './staff'
import { stores } from './stores'
import { unitGroups, units } from './units'

/** All kinds of base information, by the names that they have in calls (`bastype`). */
export const kinds = {
  customer: kind(customers),
  supplier: kind(suppliers),
  customertype: kind(levels),
  store: kind(stores),
  clerk: kind(clerks),
  role: kind(roles),
  bank: kind(banks),
  fee: kind(fees),
  otherincome: kind(incomes),
  goods: kind(assortment),
  brand: kind(brands),
  unit: kind(units),
  goodsunittemplate: kind(unitGroups),
  deal: kind(attributes),
  goodsdealtemplate: kind(attributeGroups),
} satisfies Record<string, AnyKind>

/** Refuses the call unless the operator may see these records or has to choose among them for other work. */
export const needChoice = (call: Call, { power, chosenfor }: AnyKind) => needView(call, power, ...chosenfor)

/** Customers have `groupid` 1, suppliers 2. */
export const dealerKind = (groupid: unknown): AnyKind => Number(groupid) === 2 ? kinds.supplier : kinds.customer

export const isKind = (bastype: string): bastype is keyof typeof kinds => Object.hasOwn(kinds, bastype)
