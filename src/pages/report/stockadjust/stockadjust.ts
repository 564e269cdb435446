import type { Row } from '@/base/BasePage'
import { RecordPageBase } from '@/base/RecordPageBase'
import { roundStored } from '@/core/decimals'
import type { PageQuery } from '@/platform/pages'
import request from '@/services/request'

const isNumber = (value: unknown) => value != null && value !== '' && Number.isFinite(Number(value))

/** Sets what one store has of one goods, and what that cost. The server books it as a stock check. */
export class StockAdjust extends RecordPageBase {
  override title = '库存调整'
  values: Row = {}

  protected override get input() {
    return this.values
  }

  override onLoad(query?: PageQuery) {
    super.onLoad(query)
    const { realqty, costprice, soutid, gfullname, gid, sfullname, ufullname, uid, skuid, deal1id, deal2id } = this._request_params
    this.values = {
      realqty: isNumber(realqty) ? roundStored(Number(realqty), 2) : realqty,
      costprice: isNumber(costprice) ? roundStored(Number(costprice), 2).toFixed(2) : costprice,
      paperqty: realqty, sid: soutid, gfullname, gid, sfullname, ufullname, uid, skuid, deal1id, deal2id,
    }
  }

  onClick() {
    return this.exclusive('save', async () => {
      const { data } = await request.store<{ msg?: string } | undefined>('qx.erp.bll.bill.billbllmanager.stockcheckwithsinglegood', this.values)
      if (data) this.finishWith(data.msg ?? '')
    })
  }
}
