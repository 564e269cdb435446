/*
 * Builds a stock check with a single line and files it as already posted, without a draft in
 * between. The product, unit and store are looked up first, and nothing is filed until each input
 * has passed its check. The totals are added up from the finished line just before filing.
 */
import { dayText, timeText } from '../dates'
import { text } from '../fields'
import { needEnable, type Call } from '../method'
import { tidyQty } from '../money'
import { blankGoodsLine, newBill, Posted, StockCheck } from '../records/bills'
import { fileBill } from '../records/filing'
import { goodsFields, lineCost } from '../records/lines'
import { seesCost } from '../records/staff'
import { Refusal } from '../refusal'
import { addUp } from './header'

/** Corrects the stock of one product in one store by a stock check with that product alone. */
export function adjustStock(call: Call) {
  needEnable(call, StockCheck)
  const { company, operator, state, data } = call
  const goods = company.goods.find(({ gid, isparent }) => gid === Number(data.gid) && !isparent)
  // Without a matching unit, the product's first one is used.
  const unit = goods?.units.find(({ uid }) => uid === Number(data.uid)) ?? goods?.units[0]
  const store = company.stores.find(({ sid }) => sid === Number(data.sid))
  if (!goods || !unit) throw new Refusal('商品不存在或已被删除')
  if (!store) throw new Refusal('请录入仓库!')
  if (store.flag) throw new Refusal(`仓库“${store.fullname}”已被删除，不能调整库存`)
  const [realqty, paperqty] = [data.realqty, data.paperqty].map(Number) as [number, number]
  // `Number('')` is 0, so an empty field has to be caught as text. `NaN` fails the comparison with
  // 0.
  if (text(data.realqty).trim() === '' || !(realqty >= 0)) throw new Refusal('请输入正确的库存数量')
  const costprice = Number(data.costprice)
  const setscost = seesCost(company, operator) && text(data.costprice).trim() !== ''
  if (setscost && !(costprice >= 0)) throw new Refusal('请输入正确的成本单价')
  // Counted in boxes of 6, a `realqty` of 2 gives a `qty` of 12, and a `costprice` of 60 per box
  // becomes 10 per piece. A cost that isn't a number becomes 0.
  const line = {
    ...blankGoodsLine(), ...goodsFields(goods, unit, Number(data.deal1id) || 0, Number(data.deal2id) || 0),
    mqty: realqty, qty: tidyQty(realqty * unit.unitrate), paperqty, offsetqty: tidyQty(realqty - paperqty), sid: store.sid, sfullname: store.fullname,
    ...lineCost(costprice / unit.unitrate || 0, unit.unitrate, realqty),
  }
  const now = state.now()
  const bill = newBill(StockCheck, {
    status: Posted, billdate: dayText(now), createtime: timeText(now), cid: operator.cid, cfullname: operator.fullname,
    sinid: store.sid, sinfullname: store.fullname, remark: '库存调整',
  }, [line])
  // Records whether a cost was entered by an operator who may see costs.
  bill.setscost = setscost
  addUp(bill)
  fileBill(company, bill)
  return { msg: '库存调整成功' }
}
