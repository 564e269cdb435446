import { markRaw } from 'vue'
import { Unanswered } from '@/base/Unanswered'
import type { BillDocument } from '@/core/bills/BillDocument'
import type { BillHeader } from '@/core/bills/BillHeader'
import type { BillKind, SaveAction } from '@/core/bills/billKinds'
import { BillStatus } from '@/core/bills/BillStatus'
import { type ApiReply, NoAnswer } from '@/services/ApiResult'
import { billService, type Stored } from '@/services/billService'

interface Bill {
  readonly billtype: number
  readonly kind: BillKind
  readonly header: BillHeader
}

/** By which of the server's operations a bill is kept, posted, changed, copied and deleted. None makes a second one unasked. */
export class BillStoring {
  private readonly unanswered = markRaw(new Unanswered())

  constructor(private readonly bill: Bill) {}

  /** A new bill was sent and may be stored, though nobody answered. */
  get uncertain(): boolean {
    return this.unanswered.noted
  }

  async mayMake(): Promise<boolean> {
    return this.unanswered.mayRepeat()
  }

  /** What the call makes is a bill of its own; gives its id. An answer that names none leaves open what was stored. */
  async make(call: Promise<ApiReply<Stored | undefined>>): Promise<number> {
    return this.unanswered.note(call.then(({ data }) => {
      if (!data?.billid) throw new NoAnswer()
      return data.billid
    }))
  }

  /** From the answer on it is this bill, whatever becomes of its reload. */
  async send(action: SaveAction, document: BillDocument) {
    const { header } = this.bill
    const operation = this.operationOf(action)
    const call = billService[operation](document)
    if (header.billid) await this.unanswered.note(call, false)
    else header.billid = await this.make(call)
    if (operation !== 'save') header.status = BillStatus.Post
  }

  private operationOf(action: SaveAction) {
    if (action === 'draft') return 'save'
    return this.bill.header.status === BillStatus.Draft ? action : this.bill.kind.modifyPosted
  }

  copy(): Promise<number> {
    const { billtype, header: { billid } } = this.bill
    return this.make(billService.copyBill({ billid, billtype }))
  }

  /** Nothing, where a bill in this state is none to be deleted. */
  get deletion(): (() => Promise<unknown>) | undefined {
    const { billtype, kind, header: { billid, status } } = this.bill
    const operation = status === BillStatus.Draft ? 'deleteBill' : status === BillStatus.Post && kind.deletePosted
    return billid && operation ? () => billService[operation](billid, billtype) : undefined
  }
}
