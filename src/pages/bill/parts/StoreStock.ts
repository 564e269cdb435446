import type { BillLine } from '@/core/bills/BillLine'
import { BillType } from '@/core/bills/BillType'
import { countedKey, goodsKey, storeQtyKey } from '@/core/bills/lineKeys'
import { Aborted } from '@/services/ApiResult'
import { billService, type StoreQty } from '@/services/billService'

interface Bill {
  readonly billtype: number
  readonly list: BillLine[]
  hold(work: Promise<unknown>): void
  latest<T>(name: string, call: Promise<T>): Promise<T>
}

/** What a store has of the goods on a bill, and at which cost. */
export class StoreStock {
  constructor(private readonly bill: Bill) {}

  /**
   * Gives the lines their figures in that store, and answers whether they came. Those of a store that was left
   * meanwhile are nobody's. The bill waits for the answer, not for its success: what follows from a failure is
   * the caller's matter.
   */
  load(sid: number, take: (line: BillLine, figures?: StoreQty) => void, lines = [...this.bill.list]): Promise<boolean> {
    const { bill, bill: { billtype } } = this
    const keyOf = billtype === BillType.StockCheck ? countedKey : goodsKey
    const call = sid && lines.length ? billService.getGoodsStoreDealQty({ sid, billtype, ginfos: lines.map(keyOf) }) : undefined
    const loading = bill.latest('store stock', Promise.resolve(call)).then((answer) => {
      if (answer?.data) for (const line of lines) take(line, withBoth(answer.data[storeQtyKey(line)]))
      return !answer || Boolean(answer.data)
    }, error => error instanceof Aborted)
    bill.hold(loading)
    return loading
  }
}

/** What lies on the shelf and what is left to sell: the service may name one of them only. */
function withBoth(figures?: StoreQty): StoreQty | undefined {
  if (!figures) return undefined
  const { realqty, real_qty } = figures
  return { ...figures, realqty: realqty ?? real_qty, real_qty: real_qty ?? realqty }
}
