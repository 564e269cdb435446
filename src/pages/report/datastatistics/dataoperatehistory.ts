import { SaleDetail } from '../saledetail/saledetail'

/** The sales of a day or month, with their revenue and profit. */
export class DataOperateHistory extends SaleDetail {
  override type = 'goods'
  override sorts = {}
}
