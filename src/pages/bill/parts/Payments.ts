import type { BillHeader } from '@/core/bills/BillHeader'
import type { BillKind } from '@/core/bills/billKinds'
import { config } from '@/core/config'
import { numberOf } from '@/core/decimals'
import { fixMoney } from '@/core/formatter'

interface Bill {
  readonly kind: BillKind
  readonly header: BillHeader
  /** The amount to be paid from both accounts together. */
  readonly due: number
  setDataChanged(changed: boolean): void
}

export type PaidField = 'money1' | 'money2'
interface ChosenAccount { callbackFlags?: string, aid?: unknown, fullname?: string }

/** The amounts that are paid together with a bill, from or into one or two accounts. */
export class Payments {
  constructor(private readonly bill: Bill) {}

  /** The second account is offered if the company has switched it on or the bill already uses it. */
  get enableMultiAccount(): boolean {
    return Boolean(config.getErpCfg().EnableMuiltAaccountPayRec || this.bill.header.money2)
  }

  get paid(): number {
    return fixMoney(numberOf(this.bill.header.money1) + numberOf(this.bill.header.money2))
  }

  /** The amount that is still to be paid. It is below 0 if too much was paid. */
  get rest(): number {
    const { due, header: { money1, money2 } } = this.bill
    return fixMoney(due - numberOf(money1) - numberOf(money2))
  }

  /** The amount that one account has to pay so that nothing stays open. */
  wholeOf(field: PaidField): number {
    const other = field === 'money1' ? 'money2' : 'money1'
    return fixMoney(this.bill.due - numberOf(this.bill.header[other]))
  }

  /** The text of the button that pays the rest. */
  get completeText(): string {
    return this.bill.kind.payment === '收款' ? '全收' : '全付'
  }

  complete(field: PaidField) {
    if (this.rest <= 0) return
    this.bill.header[field] = this.wholeOf(field)
    this.bill.setDataChanged(true)
  }

  onAccountChanged({ callbackFlags, aid, fullname }: ChosenAccount) {
    const { header } = this.bill
    if (callbackFlags === 'aid1' && aid !== header.aid1) Object.assign(header, { aid1: aid, afullname1: fullname })
    else if (callbackFlags === 'aid2' && aid !== header.aid2) Object.assign(header, { aid2: aid, afullname2: fullname })
    else return
    this.bill.setDataChanged(true)
  }
}
