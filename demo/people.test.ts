// @vitest-environment node
import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest'
import { BillDesk, must } from './billdesk'

let desk: BillDesk
beforeAll(async () => { desk = await BillDesk.open() })
afterAll(() => desk.close())
beforeEach(() => desk.reset())

const manager = (verb: string, payload: object) => must(desk.call(`qx.erp.bll.bas.baseinfomanager.${verb}`, payload))

test('a customer pays the price of their level, however that changes', async () => {
  const { did } = await manager('add', { bastype: 'customer', data: { fullname: '阿强五金', dealertypeid: 3 } })
  const { units: [unit] } = desk.goods('羊角锤')
  const offered = async () => {
    const { datasource } = await must(desk.call('qx.erp.bll.bas.goods.searchgoodswithfullinfo', {
      conditionparam: { searchkey: '羊角锤', did, billtype: 604 }, reportparam: { pagerow: 1 },
    }))
    return datasource[0].price
  }
  expect(await offered()).toBeCloseTo(unit!.presaleprice * 0.95, 2)
  await manager('modify', { bastype: 'customertype', data: { dealertypeid: 3, fullname: 'VIP客户', salepricetype: '1', discount: '0.5' } })
  expect(await offered()).toBeCloseTo(unit!.retailprice / 2, 2)
})
