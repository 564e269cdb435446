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
  private readonly sent = markRaw(new Unanswered())
  private readonly made = markRaw(new Unanswered())

  constructor(private readonly bill: Bill) {}

  /** A bill was sent and may be stored, though nobody answered. */
  get uncertain(): boolean {
    return this.sent.noted || this.made.noted
  }

  /** This bill may be sent. */
  async maySend(): Promise<boolean> {
    return this.sent.mayRepeat()
  }

  /** Another one may be made of it. */
  async mayMake(): Promise<boolean> {
    return this.made.mayRepeat()
  }

  /** What the call makes is a bill of its own; gives its id. */
  async make(call: Promise<ApiReply<Stored | undefined>>): Promise<number> {
    return this.made.note(call.then(reply => idOf(reply)))
  }

  /**
   * From the answer on it is this bill, whatever becomes of its reload: posted or changed, it may have got a new id.
   * Only a draft that is kept once more can be sent twice without harm.
   */
  async send(action: SaveAction, document: BillDocument) {
    const { header } = this.bill
    const { billid } = header
    const operation = this.operationOf(action)
    const call = billService[operation](document).then(reply => idOf(reply, billid))
    header.billid = await this.sent.note(call, !billid || operation !== 'save')
    this.sent.noted = false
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

/** An answer that names no bill leaves open what was stored, unless the bill was known before. */
function idOf({ data }: ApiReply<Stored | undefined>, known?: number): number {
  const billid = data?.billid || known
  if (!billid) throw new NoAnswer()
  return billid
}
