import { expect, test, vi } from 'vitest'
import { PageParamStore } from '@/core/PageParamStore'
import { ApiResult } from '@/services/ApiResult'
import request from '@/services/request'
import { type ClassTreeNode, DealerClassfiySelector } from './dealerclassfiyselector'

/** A class without others below it may come without a list of them. */
const node = (nodeid: number, tnode: string, children?: ClassTreeNode[]): ClassTreeNode =>
  ({ nodeid, parentid: 0, fullname: `类${nodeid}`, tnode, children })

/** The service's tree: 1 over 2 (over 3) and 4. */
const tree = () => node(1, '00000', [node(2, '00001', [node(3, '0000100001')]), node(4, '00002')])

async function opened(params: object, answers: Record<string, () => unknown> = {}) {
  const post = vi.spyOn(request, 'post').mockImplementation(async method =>
    ({ type: 'normal', reqid: '', msg: '', data: await (answers[method.split('.').at(-1)!] ?? tree)() as never }))
  const page = new DealerClassfiySelector()
  const finish = vi.spyOn(page, 'finish').mockReturnValue()
  page.onLoad({ __param_id__: String(PageParamStore.setPageParam({ bastype: 'goods', title: '商品分类', ...params })) })
  await vi.waitFor(() => expect(page.state).not.toBe('loading'))
  const shown = (id: number) => page.childenData.find(({ nodeid }) => nodeid === id)!
  const ids = (nodes = page.childenData) => nodes.map(({ nodeid }) => nodeid)
  return { page, post, finish, shown, ids }
}

test('enters classes, climbs back by their crumbs, and hands back one class or none', async () => {
  const { page, finish, shown, ids } = await opened({})
  page.save()
  expect(finish).toHaveBeenLastCalledWith({ parentid: '', parentfullname: '', parenttnode: '' })

  for (const id of [1, 2, 3]) page.toNextLevel(shown(id))
  expect([ids(), ids(page.levelArr)]).toEqual([[], [1, 2, 3]])
  page.toCertainLevel(page.levelArr[2]!)
  expect([ids(), ids(page.levelArr)]).toEqual([[3], [1, 2]])
  page.choose(shown(3))
  page.toCertainLevel(page.levelArr[0]!)
  expect(ids()).toEqual([1])
  page.save()
  expect(finish).toHaveBeenLastCalledWith({ parentid: 3, parentfullname: '类3', parenttnode: '0000100001' })
  page.choose(shown(1))
  page.choose(shown(1))
  page.save()
  expect(finish).toHaveBeenLastCalledWith({ parentid: '', parentfullname: '', parenttnode: '' })
})

test('opens at the class that the record has', async () => {
  const { page, finish, ids } = await opened({ present: '3' })
  expect([ids(), ids(page.levelArr)]).toEqual([[3], [1, 2]])
  page.save()
  expect(finish).toHaveBeenLastCalledWith({ parentid: 3, parentfullname: '类3', parenttnode: '0000100001' })
})

test('hands back several classes in the order of the tree, and starts from them the next time', async () => {
  const first = await opened({ filtertype: true })
  first.page.toNextLevel(first.shown(1))
  for (const id of [4, 2]) first.page.choose(first.shown(id))
  first.page.save()
  const { allinData, ...choice } = first.finish.mock.lastCall![0] as { allinData: ClassTreeNode[] }
  expect(choice).toEqual({ parentid: '2,4', parentfullname: '类2,类4', parenttnode: '00001,00002' })

  const next = await opened({ filtertype: true, allinData })
  next.page.toNextLevel(next.shown(1))
  expect(next.page.childenData.map(row => next.page.isChosen(row))).toEqual([true, true])
  expect(next.post).toHaveBeenCalledTimes(1)
  // Left without "确定", it has changed nothing for its opener.
  next.page.choose(next.shown(2))
  expect(allinData[0]!.children![0]!.status).toBe(true)
})

test('adds a class once where the operator stands, and chooses it', async () => {
  let grown = tree()
  const { page, post, shown, ids } = await opened({ bastype: 'customer' }, {
    getbaseinfotree: () => grown,
    getnewcode: () => ({ code: '07' }),
    add: () => {
      grown = tree()
      grown.children![1]!.children = [node(9, '0000200001')]
      return { did: 9, tnode: '0000200001' }
    },
  })
  page.toNextLevel(shown(1))
  page.toNextLevel(shown(4))
  await page.add()
  await page.onsureunit()
  page.unitvalues.unitname = '新类'
  await Promise.all([page.onsureunit(), page.onsureunit()])
  const added = post.mock.calls.filter(([method]) => method.endsWith('.add'))
  expect(added).toMatchObject([[expect.anything(), { bastype: 'customer', isparent: true, data: { fullname: '新类', code: '07', parentid: 4 } }]])
  expect([ids(), page.radioNodeid, page.addShow]).toEqual([[9], 9, false])
})

test('a tree that did not come can be asked for again', async () => {
  const answer = vi.fn<() => unknown>().mockImplementationOnce(() => { throw new ApiResult('error', '') })
  const { page } = await opened({}, { getbaseinfotree: answer.mockImplementation(tree) })
  expect(page.state).toBe('failed')
  await page.initData()
  expect(page.state).toBe('loaded')
})
