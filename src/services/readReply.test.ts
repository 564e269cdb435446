/*
 * Checks that readReply turns known figures, switches and null lists into numbers, booleans and
 * empty arrays in place, and that asReceived, used as the replacer of JSON.stringify, gives
 * unchanged ones back as the service sent them.
 */
import { expect, test } from 'vitest'
import { asReceived, readReply } from './readReply'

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
  // The trip through JSON drops the symbol key under which a changed record keeps its original
  // fields.
  expect(JSON.parse(JSON.stringify(reply.data))).toEqual({
    IsAdministrator: false,
    datasource: [{ gid: 12, isgift: 0, price: 60, costprice: '**', qty: null, flag: false, code: '001', barcode: '6901234567892', fullname: '100' }],
    children: [{ powertypes: [15, 8] }],
    goodsunit: [],
    remark: null,
  })
})

test('unchanged fields go back as they came, also from a copy', () => {
  const store = { sid: '3', aid: '007', did: '', price: '60.00', qty: '2', isgift: 'False', skus: null, children: [{ uid: '01', muid: '1' }] }
  const record = JSON.parse(JSON.stringify(store))
  readReply(record)
  expect(record).toMatchObject({ sid: 3, aid: '007', did: null, price: 60, isgift: false, skus: [], children: [{ uid: '01', muid: 1 }] })
  // The spread copies that symbol key too. So price goes back as "60.00", while qty, now 3 instead
  // of 2, goes out as it is.
  expect(JSON.parse(JSON.stringify({ data: { ...record, qty: 3 } }, asReceived))).toEqual({ data: { ...store, qty: 3 } })
})
