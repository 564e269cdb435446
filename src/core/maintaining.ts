import { config } from './config'
import { PowerType } from './records'

/** The power codes of what an operator may look after: the kinds of base information, and how the company is set up. */
const codes: Record<string, number> = {
  goods: 20, brand: 20, deal: 20, goodsdealtemplate: 20,
  unit: 0, goodsunittemplate: 0,
  customer: 42, customertype: 42,
  supplier: 40,
  clerk: 90, role: 90,
  store: 60,
  bank: 99, fee: 99, otherincome: 99,
  stocklimits: 2530,
  parameters: 201,
  printing: 10030202,
  rebuild: 204,
}

const holds = (kind: string, operation: number) => !(kind in codes) || config.hasPower(codes[kind]!, operation)

export const mayView = (kind: string) => holds(kind, PowerType.View)

/** The operator may add, change and delete. */
export const mayMaintain = (kind: string) => holds(kind, PowerType.Enable)
