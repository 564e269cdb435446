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

/** Fetches how much of a bill's goods a store has, and what they cost the company. */
export class StoreStock {
  constructor(private readonly bill: Bill) {}

  /**
   * Hands each line to `take` with its figures in that store. Figures of a store that was left meanwhile are dropped.
   * Resolves to false if the figures failed to load. That doesn't keep the bill from being stored: the caller decides
   * what follows.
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

/** The service may send only one of the two stock figures: it then stands for both. */
function withBoth(figures?: StoreQty): StoreQty | undefined {
  if (!figures) return undefined
  const { realqty, real_qty } = figures
  return { ...figures, realqty: realqty ?? real_qty, real_qty: real_qty ?? realqty }
}
