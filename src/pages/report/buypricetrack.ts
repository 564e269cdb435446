import { PriceTrace } from './PriceTrace'

/** What the company last paid each supplier for each product. */
export class BuyPriceTrack extends PriceTrace {
  override title = '采购价跟踪'
  override readonly pricetype = 'buy'
  override readonly dealer = 'supplier'
  override readonly ownConditions = { billtype: 20011, bastype: 'buypricetrace' }
}
