/*
 * Checks the product list's category filter: a choice made in the drawer changes only the
 * conditions, and the list is asked for again when the drawer is confirmed.
 */
import { expect, test } from 'vitest'
import { openedPage } from '@/core/openedPage'
import { fakeService } from '@/services/fakeService'
import { GoodsManage } from './goodsmanage'

test.each([
  ['some categories', { parentid: '2,3', parentfullname: '工具,照明', parenttnode: '00001,00002' }, { gid: '2,3', pnode: '00001,00002' }],
  ['all products', { parentid: '1', parentfullname: '全部商品', parenttnode: '00000' }, { gid: '', gfullname: '', pnode: '00000' }],
])('the choice of %s in the drawer takes effect once the drawer is confirmed', (_, chosen, asked) => {
  const calls = fakeService({ getlist: { datasource: [], rowcount: 0 } })
  const page = openedPage(GoodsManage, { keywords: '锤' })
  expect(calls[0]!.data).toMatchObject({ conditionparam: { keywords: '锤', showstop: '2' } })

  page.chooseCategories()
  page.onPageResult({ ...chosen, allinData: [{}] }, 'dealerclassfiyselector')
  page.conditionparam.showstopstatus = '-1'
  // Still only the request from opening the page.
  expect(calls).toHaveLength(1)
  page.onFilterConfirm()
  expect(calls).toHaveLength(2)
  // For all products the selector's '1' must go out as an empty gid, while the status picked in
  // the drawer arrives as `showstop`.
  expect(calls[1]!.data).toMatchObject({ conditionparam: { ...asked, gnames: chosen.parentfullname, allinData: [], showstop: '-1', keywords: '锤' } })
})
