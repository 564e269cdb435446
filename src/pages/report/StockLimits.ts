import type { Row } from '@/base/BasePage'
import { ReportBase } from './ReportBase'

/** A product whose stock is watched. */
export interface WatchedGoods {
  gfullname: string
  gcode: string
  imgurl?: string
  deal1name?: string
  deal2name?: string
  unitname: string
}

/** The list of stock limits and that of stock alarms, which have the same filters. */
export abstract class StockLimits<T extends WatchedGoods> extends ReportBase<T> {
  override conditionparam: Row = this.getDefaultConditionParam()

  chooseCategory() {
    this.openSelector('dealerclassfiy', { bastype: 'goods', title: '商品分类' }, undefined, this.conditionparam, { pnode: 'parenttnode', gfullname: 'parentfullname' })
  }
}
