import type { BillHeader } from '@/core/bills/BillHeader'
import type { BillKind } from '@/core/bills/billKinds'
import { Aborted } from '@/services/ApiResult'
import { billService, type DealerArap } from '@/services/billService'

interface Bill {
  readonly kind: BillKind
  readonly header: BillHeader
  hold(work: Promise<unknown>): void
  latest<T>(name: string, call: Promise<T>): Promise<T>
}

type Fields = Partial<Record<keyof BillHeader, keyof DealerArap>>
type State = 'none' | 'there' | 'loading' | 'failed'

/**
 * What a customer owed, or a supplier was owed, before a bill. An unknown balance is neither shown nor sent as 0. If it
 * fails to load, the operator can load it again, or store the bill without it.
 */
export class DealerBalance {
  private asked?: { header: BillHeader, state: State }

  /** `fields` names the header fields that hold the balance, each with its name in the service's answer. */
  constructor(private readonly bill: Bill, private readonly fields: () => Fields) {}

  /** A stored bill may come with or without its balance. */
  get state(): State {
    const { header } = this.bill
    if (!header.did) return 'none'
    if (this.asked?.header === header) return this.asked.state
    const [balance] = Object.keys(this.fields()) as (keyof BillHeader)[]
    return header[balance!] == null ? 'none' : 'there'
  }

  load() {
    const { bill, bill: { header, kind } } = this
    const { did } = header
    this.asked = { header, state: 'loading' }
    this.fill(() => did ? undefined : 0)
    if (!did) return

    const stands = () => bill.header === header && header.did === did
    const answer = bill.latest('arrears', billService.getDealerArapInfo({ did, ysyf: kind.dealer === 'customer' ? 0 : 1 }))
    bill.hold(answer.then(({ data }) => {
      if (!stands()) return
      this.asked = { header, state: 'there' }
      this.fill(source => data?.[source] ?? 0)
    }, (error: unknown) => {
      if (!(error instanceof Aborted) && stands()) this.asked = { header, state: 'failed' }
    }))
  }

  private fill(figure: (source: keyof DealerArap) => number | undefined) {
    for (const [field, source] of Object.entries(this.fields())) Object.assign(this.bill.header, { [field]: figure(source) })
  }
}
