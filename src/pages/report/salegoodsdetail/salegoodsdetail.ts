import { SaleDetail } from '../saledetail/saledetail'

/** The sales of all products, line by line. */
export class SaleGoodsDetail extends SaleDetail {
  override type = 'goods'
}
