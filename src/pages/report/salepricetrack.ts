import { PriceTrace } from './PriceTrace'

/** What each customer last paid for each product. */
export class SalePriceTrack extends PriceTrace {
  override title = '销售价跟踪'
  override readonly pricetype = 'sale'
  override readonly dealer = 'customer'
  override readonly ownConditions = { billtype: 20001, bastype: 'pricetrace' }
}
