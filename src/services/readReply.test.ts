import { expect, test } from 'vitest'
import { readReply } from './readReply'

test('figures and switches of a reply are numbers and booleans, everything else stays as it came', () => {
  const reply = {
    data: {
      IsAdministrator: 'False',
      datasource: [{ gid: '12', isgift: '0', price: '60.00', costprice: '**', qty: '', flag: false, code: '001', barcode: '6901234567892', fullname: '100' }],
      children: [{ powertypes: ['15', 8] }],
      goodsunit: null,
      remark: null,
    },
  }
  readReply(reply)
  expect(reply.data).toEqual({
    IsAdministrator: false,
    datasource: [{ gid: 12, isgift: 0, price: 60, costprice: '**', qty: null, flag: false, code: '001', barcode: '6901234567892', fullname: '100' }],
    children: [{ powertypes: [15, 8] }],
    goodsunit: [],
    remark: null,
  })
})
