import { SaleDetail } from '../saledetail/saledetail'

/** What was sold of all goods, opened without a goods. */
export class SaleGoodsDetail extends SaleDetail {
  override type = 'goods'
}
