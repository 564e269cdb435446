import type { BillHeader } from '@/core/bills/BillHeader'
import { type DealerInfo, dealerFields } from '@/core/bills/DealerInfo'
import { ApiResult } from '@/services/ApiResult'
import { baseinfoService } from '@/services/baseinfoService'
import { showWaiting } from '@/services/waiting'

interface Bill {
  readonly header: BillHeader
  hold(work: Promise<unknown>): void
  setDataChanged(changed: boolean): void
  showFailure(error: unknown, fallback: string): void
  latest<T>(name: string, call: Promise<T>): Promise<T>
}

/**
 * Keeps the dealer's name, address and contact in the header of a bill. If only the dealer's id is known, the rest is
 * fetched, and the bill is stored only after that.
 */
export class DealerDetails {
  constructor(private readonly bill: Bill) {}

  /** Fetches the details of the dealer with whom a new bill was opened. If that fails, the bill can be stored without them. */
  complete() {
    const { bill, bill: { header: { did } } } = this
    if (did) bill.hold(this.load(did, dealer => Object.assign(bill.header, dealerFields(dealer))).catch(() => {}))
  }

  choose(did: number, take: (dealer: DealerInfo) => void) {
    const details = this.load(did, take)
    details.catch(error => this.bill.showFailure(error, '获取往来单位详细数据失败!')).finally(showWaiting())
    this.bill.hold(details)
  }

  /** Writes a chosen dealer into the header. Returns whether it is another one than before. */
  take(dealer: DealerInfo): boolean {
    const { bill, bill: { header } } = this
    const did = dealer.did ?? 0
    const changed = did !== header.did
    if (changed) bill.setDataChanged(true)
    Object.assign(header, { did }, dealerFields(dealer))
    return changed
  }

  /** Late details are dropped: another dealer may have been chosen since. */
  private async load(did: number, take: (dealer: DealerInfo) => void) {
    const { bill } = this
    const before = bill.header.did
    const { data } = await bill.latest('dealer', baseinfoService.getDealerInfo<DealerInfo | undefined>({ did }))
    if (!data) throw new ApiResult('error')
    if (bill.header.did === before) take(data)
  }
}
