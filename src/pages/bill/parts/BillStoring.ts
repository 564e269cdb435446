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

/**
 * Saves, posts, changes, copies and deletes a bill, by the server's operation for its type and state. After a lost
 * answer nothing is sent again without asking, as a second bill might be stored.
 */
export class BillStoring {
  private readonly sent = new Unanswered()
  private readonly made = new Unanswered()

  constructor(private readonly bill: Bill) {}

  /** A bill was sent and no answer came, so it may be stored. */
  get uncertain(): boolean {
    return this.sent.noted || this.made.noted
  }

  /** Whether to send this bill. Asks the operator if the last answer was lost. */
  async maySend(): Promise<boolean> {
    return this.sent.mayRepeat()
  }

  /** Whether to make another bill from this one. Asks the operator if the last answer was lost. */
  async mayMake(): Promise<boolean> {
    return this.made.mayRepeat()
  }

  /** Waits for a call that makes another bill, and returns the id of that bill. */
  async make(call: Promise<ApiReply<Stored | undefined>>): Promise<number> {
    return this.made.note(call.then(reply => idOf(reply)))
  }

  /**
   * Sends the bill. Posting or changing it may give it a new id, which the header takes from the answer at once: the
   * reload that follows may fail. Only a stored draft can be saved twice without harm.
   */
  async send(action: SaveAction, document: BillDocument) {
    const { header } = this.bill
    const { billid } = header
    const operation = this.operationOf(action)
    const call = billService[operation](document).then(reply => idOf(reply, billid))
    header.billid = await this.sent.note(call, !billid || operation !== 'save')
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

  /** The call that deletes the bill. Undefined if a bill in this state can't be deleted. */
  get deletion(): (() => Promise<unknown>) | undefined {
    const { billtype, kind, header: { billid, status } } = this.bill
    const operation = status === BillStatus.Draft ? 'deleteBill' : status === BillStatus.Post && kind.deletePosted
    return billid && operation ? () => billService[operation](billid, billtype) : undefined
  }
}

/** The id in the answer. An answer without an id counts as lost, unless the bill had one before. */
function idOf({ data }: ApiReply<Stored | undefined>, known?: number): number {
  const billid = data?.billid || known
  if (!billid) throw new NoAnswer()
  return billid
}
