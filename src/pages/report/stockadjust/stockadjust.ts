import { watch } from 'vue'
import { countedKey, storeQtyKey } from '@/core/bills/lineKeys'
import type { Row } from '@/base/BasePage'
import { RecordPageBase } from '@/base/RecordPageBase'
import { Unanswered } from '@/base/Unanswered'
import { BillType } from '@/core/bills/BillType'
import { roundStored } from '@/core/decimals'
import { wrongNumber } from '@/core/typedNumber'
import type { PageQuery } from '@/platform/pages'
import { billService } from '@/services/billService'
import { Request } from '@/services/request'

const isNumber = (value: unknown) => value != null && value !== '' && Number.isFinite(Number(value))
const shownQty = (qty: unknown) => isNumber(qty) ? roundStored(Number(qty), 2) : qty

/** Sets the stock and the cost price of one product in one store. The server stores the difference to the old stock as a stock check. */
export class StockAdjust extends RecordPageBase {
  override title = '库存调整'
  values: Row = {}
  private costTyped = false
  private readonly unanswered = new Unanswered({ noun: '调整', warning: '请先核对库存。', again: '再次提交' })

  protected override get input() {
    return this.values
  }

  override onLoad(query?: PageQuery) {
    super.onLoad(query)
    const { realqty, costprice, soutid, gfullname, gid, sfullname, ufullname, uid, skuid, deal1id, deal2id } = this._request_params
    this.values = {
      realqty: shownQty(realqty),
      costprice: isNumber(costprice) ? roundStored(Number(costprice), 2).toFixed(2) : costprice,
      paperqty: realqty, sid: soutid, gfullname, gid, sfullname, ufullname, uid, skuid, deal1id, deal2id,
    }
  }

  override onReady() {
    super.onReady()
    watch(() => this.values.costprice, () => this.costTyped = true, { flush: 'sync' })
  }

  /** The stock that the server has now: goods may have come or gone since the opener's list was loaded. */
  private async currentQty(): Promise<unknown> {
    const { sid, paperqty } = this.values
    if (!sid) return paperqty
    const { data } = await billService.getGoodsStoreDealQty({ sid, billtype: BillType.StockCheck, ginfos: [countedKey(this.values)] })
    return data?.[storeQtyKey(this.values)]?.realqty ?? paperqty
  }

  /** What is stored. A figure that the operator left as it was goes back as it came: the form shows two decimals of it. */
  private get adjustment(): Row {
    const { realqty, costprice, paperqty } = this.values
    return {
      ...this.values,
      realqty: realqty === shownQty(paperqty) ? paperqty : realqty,
      costprice: this.costTyped ? costprice : this._request_params.costprice,
    }
  }

  onClick() {
    return this.exclusive('save', async () => {
      const { paperqty, realqty, costprice } = this.values
      const wrong = wrongNumber('库存数量', realqty) ?? wrongNumber('成本单价', costprice)
      if (wrong) return this.showMessage(wrong)
      if (Number(costprice) < 0) return this.showMessage('成本单价不能小于0')
      if (!await this.unanswered.mayRepeat()) return
      const current = await this.currentQty()
      this.fill(() => this.values.paperqty = current)
      // The stock has changed, and the operator left the old quantity as it was: storing it would undo that change.
      if (Number(current) !== Number(paperqty) && realqty === shownQty(paperqty)) {
        this.fill(() => this.values.realqty = shownQty(current))
        return this.showMessage('库存刚有变动，请核对后再确认')
      }
      const { data } = await this.unanswered.note(Request.store<{ msg?: string } | undefined>('qx.erp.bll.bill.billbllmanager.stockcheckwithsinglegood', this.adjustment))
      if (data) this.finishWith(data.msg ?? '')
    })
  }
}
