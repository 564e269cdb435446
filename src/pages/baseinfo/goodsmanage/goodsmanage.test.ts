import { expect, test, vi } from 'vitest'
import { PageParamStore } from '@/core/PageParamStore'
import request from '@/services/request'
import { GoodsManage } from './goodsmanage'

test.each([
  ['some classes', { parentid: '2,3', parentfullname: '工具,照明', parenttnode: '00001,00002' }, { gid: '2,3', pnode: '00001,00002' }],
  ['their top alone', { parentid: '1', parentfullname: '全部商品', parenttnode: '00000' }, { gid: '', gfullname: '', pnode: '00000' }],
])('%s, chosen in the drawer, count once it is confirmed', async (_, chosen, asked) => {
  const post = vi.spyOn(request, 'post').mockResolvedValue({ type: 'normal', reqid: '', msg: '', data: { datasource: [], rowcount: 0 } })
  const page = new GoodsManage()
  page.onLoad({ __param_id__: String(PageParamStore.setPageParam({ keywords: '锤' })) })
  expect(post.mock.lastCall![1]).toMatchObject({ conditionparam: { keywords: '锤', showstop: '2' } })

  page.chooseClasses()
  page.onPageResult({ ...chosen, allinData: [{}] }, 'dealerclassfiyselector')
  page.conditionparam.showstopstatus = '-1'
  expect(post).toHaveBeenCalledOnce()
  page.onFilterConfirm()
  await vi.waitFor(() => expect(post).toHaveBeenCalledTimes(2))
  expect(post.mock.lastCall![1]).toMatchObject({ conditionparam: { ...asked, gnames: chosen.parentfullname, allinData: [], showstop: '-1', keywords: '锤' } })
})
