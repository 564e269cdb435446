import { SaleDetail } from '../saledetail/saledetail'

/** The sales of a day or month, with what they brought in and what was earned on them. */
export class DataOperateHistory extends SaleDetail {
  override type = 'goods'
  override sorts = {}
}
