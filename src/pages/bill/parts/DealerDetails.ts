import type { BillHeader } from '@/core/bills/BillHeader'
import type { DealerInfo } from '@/core/bills/DealerInfo'
import { ApiResult } from '@/services/ApiResult'
import { baseinfoService } from '@/services/baseinfoService'

interface Bill {
  readonly header: BillHeader
  hold(work: Promise<unknown>): void
  latest<T>(name: string, call: Promise<T>): Promise<T>
}

/** Address, contact and default store of a dealer of whom only the id is known. */
export class DealerDetails {
  constructor(private readonly bill: Bill) {}

  /** Late details are dropped: another dealer may have been chosen since. */
  async load(did: number, take: (dealer: DealerInfo) => void) {
    const { bill } = this
    const before = bill.header.did
    const { data } = await bill.latest('dealer', baseinfoService.getDealerInfo<DealerInfo | undefined>({ did }))
    if (!data) throw new ApiResult('error')
    if (bill.header.did === before) take(data)
  }
}
