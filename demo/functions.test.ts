// @vitest-environment node
import { expect, test } from 'vitest'
import { dayFrom } from './dates'
import { Draft, isGoodsBill, Sale } from './records/bills'
import { must, useBillDesk } from './testing/billdesk'

/**
 * The tests below reach the program through this one desk. They send calls and bills through it,
 * and also read or set its company data, settings and clock directly.
 */
const desk = useBillDesk()

const COAT = '反光工作服'
const CUSTOMER = '海曙区老王五金店'
/**
 * It also switches colours off when given false. The reply goes through `must`, as the steps after
 * it rely on the new setting.
 */
const switchOn = (on: boolean) => must(desk.call('qx.erp.bll.sysconfig.saveconfigdatasource', { _companyinfo: {}, detail: { deal1enable: on } }))

test('products are sold without their colour while colours are switched off, and have their colours again afterwards', async () => {
  const { gid, units: [unit], deal1s, deal2s } = desk.goods(COAT)
  const [grey, size] = [deal1s[1]!.dealid, deal2s[0]!.dealid]
  // The reply is keyed by product, colour, size and unit: product 7 in colour 3, size 9 and unit 1
  // would be under `7_3_9_1`. The size is always the first one, so the sums below cover that size
  // only.
  const stockOf = async (deal1id: number) => {
    const stock = await must(desk.call('qx.erp.bll.bas.goods.getqtylistbygoods', { sid: 1, ginfos: [{ gid, uid: unit!.uid, deal1id, deal2id: size }] }))
    return stock[`${gid}_${deal1id}_${size}_${unit!.uid}`].qty as number
  }
  // Sells two coats. The raw reply is returned, so that a refusal can be read as well as a
  // success.
  const sale = (deal1id: number) => desk.bill('submit', desk.document(Sale, CUSTOMER, [desk.line(COAT, 2, 100, 0, { deal1id, deal2id: size })]))
  // A colour id of 0 stands for no colour, which is refused while colours are switched on.
  expect((await sale(0)).msg).toContain('属性')
  // This sale comes before the stock is read, so that its two coats are already counted in
  // `before`.
  const coloured = await must(sale(grey))
  const before = await Promise.all(deal1s.map(({ dealid }) => stockOf(dealid)))

  await switchOn(false)
  const all = before.reduce((sum, qty) => sum + qty, 0)
  // While colours are off, id 0 answers for the stock of all colours together.
  expect(await stockOf(0)).toBe(all)
  const plain = await must(sale(0))
  // The quantity falls by 2 with the sale itself, though nothing has been delivered yet.
  expect(await stockOf(0)).toBe(all - 2)
  // A sale from before is still delivered in its colour.
  const delivery = await must(desk.bill('createbizbill', { billid: coloured.billid, billtype: Sale }))
  expect(delivery.body0.datasource[0].deal1id).toBe(grey)
  await must(desk.bill('submit', delivery))

  await switchOn(true)
  const { datasource } = await desk.report('stock_select', { gid })
  // `toMatchObject` also compares the length of a list, so there must be exactly one row without a
  // colour.
  expect(datasource.filter((row: { deal1id: number }) => !row.deal1id)).toMatchObject([{ d1fullname: '未分颜色', d2fullname: 'M' }])
  // The plain sale is not charged to any colour, and delivering the grey one changes nothing here,
  // as its two coats were taken off when it was sold.
  expect(await Promise.all(deal1s.map(({ dealid }) => stockOf(dealid)))).toEqual(before)
  // The plain sale can still be delivered now, though a new one without a colour would be refused
  // again.
  await must(desk.bill('submit', await must(desk.bill('createbizbill', { billid: plain.billid, billtype: Sale }))))
  const { imgs, ...record } = await must(desk.call('qx.erp.bll.bas.baseinfomanager.getone', { bastype: 'goods', data: { gid } }))
  // `getone` wraps the pictures in an object, while `modify` is given the bare list.
  await must(desk.call('qx.erp.bll.bas.baseinfomanager.modify', { bastype: 'goods', data: { ...record, imgs: imgs.datasource } }))
})

test('the operation log holds what operators change, and is filtered by kind and operator', async () => {
  const store = { bastype: 'store', data: { sid: 0, fullname: '码头仓' } }
  const { sid } = await must(desk.call('qx.erp.bll.bas.baseinfomanager.add', store))
  await must(desk.call('qx.erp.bll.bas.baseinfomanager.setenable', { bastype: 'store', data: { sid, flag: 1 } }))
  // The reply is not checked here. The third entry expected below shows that the store was added
  // again after its deletion.
  await desk.call('qx.erp.bll.bas.baseinfomanager.add', store)
  await switchOn(true)
  const logs = async (condition: object) => {
    const { datasource } = await must(desk.call('qx.erp.bll.cfg.oplogs.getoplogs', { conditionparam: { begindate: '2026-12-25', ...condition }, reportparam: {} }))
    return datasource.map((log: { comment: string }) => log.comment)
  }
  // The switch of colours is absent from kinds 2 and 3. It is found under kind 0 by its keyword.
  expect(await logs({ optypes: '2,3' })).toEqual(['新增仓库“码头仓”', '删除仓库“码头仓”', '新增仓库“码头仓”'])
  expect(await logs({ optypes: '0', keywords: '参数' })).toHaveLength(1)
  expect(await logs({ optypes: '2', cid: 3 })).toEqual([])
})

test('a rebuild needs the password, runs once at a time and clears no more than was chosen', async () => {
  const rebuild = (password: string, chosen: object = {}) =>
    desk.call('qx.erp.bll.profilerebuilder.reuild', { password, passwordconfirm: password, ...chosen })
  const drafts = () => desk.company.bills.filter(({ header }) => header.status === Draft).length
  const goods = desk.company.goods.length
  expect((await rebuild('guessed')).msg).toBe('登录密码不正确')
  // Both calls start before either is awaited, so the second one meets a rebuild that is still
  // running.
  const [first, second] = await Promise.all([rebuild('tf123456'), rebuild('tf123456', { draft: true })])
  expect([first.data, second.msg]).toEqual([{ result: 'ok' }, '其他操作员正在重建系统，请稍后再试'])
  // The two drafts are the only bills left. The first call did not choose them, and the second,
  // which did, was refused and so cleared nothing.
  expect([drafts(), desk.company.bills.length, desk.company.goods.length]).toEqual([2, 2, goods])

  await must(rebuild('tf123456', { draft: true, inistock: true, goods: true, op: true }))
  expect([desk.company.bills, desk.company.goods.length]).toEqual([[], 1])
  // Staff without a user name are left out of the comparison.
  expect(desk.company.staff.filter(({ username }) => username).map(({ username }) => username)).toEqual(['admin'])
})

test('while sizes are switched off, the trade of new days counts a colour as one product: it is bought again before it runs out', async () => {
  const { gid } = desk.goods(COAT)
  const stock = async () => (await desk.report('stock_allstatus', { gid })).datasource.map(({ realqty }: { realqty: number }) => realqty)
  const sum = (quantities: number[]) => quantities.reduce((total, qty) => total + qty, 0)
  const before = sum(await stock())
  desk.company.settings.Deal2Enable = false
  // The number of bills so far marks where the new ones start, which holds as long as bills are
  // added at the end.
  const known = desk.company.bills.length
  const today = desk.clock
  // The clock is moved only for this one reading of the stock and put back right after it.
  desk.clock = dayFrom(today, 15)
  const after = await stock()
  desk.clock = today
  expect(Math.min(...after)).toBeGreaterThanOrEqual(0)
  // With 100 coats before, more than 70 must be left after the 15 days.
  expect(sum(after)).toBeGreaterThan(before * 0.7)
  // Deliveries and returns keep the sizes of the bills that they belong to.
  const traded = desk.company.bills.slice(known).flatMap(bill => isGoodsBill(bill) ? bill.body0.datasource : [])
    .filter(line => line.gid === gid && !line.frombilldetailid)
  // A line without a size gives `藏青/`, while one with a size would give `藏青/M` and fail. All three
  // colours must have been traded, too.
  expect(new Set(traded.map(({ deal1name, deal2name }) => [deal1name, deal2name].join('/')))).toEqual(new Set(['藏青/', '灰色/', '橙色/']))
})
