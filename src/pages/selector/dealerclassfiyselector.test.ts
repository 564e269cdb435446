/*
 * Walks the category selector through its tree: moving between levels, choosing one or several
 * categories, adding one and loading again after a failure. Each test starts with `opened`, which
 * answers the service calls, opens the page and replaces `finish`, so that the choice handed back
 * can be read. In the page, `childenData` holds the open level and `levelArr` the categories
 * passed on the way there.
 */
import { expect, test, vi } from 'vitest'
import { openedPage } from '@/core/openedPage'
import { ApiResult } from '@/services/ApiResult'
import { fakeService, settled } from '@/services/fakeService'
import { type ClassTreeNode, DealerClassfiySelector } from './dealerclassfiyselector'

/** The service may leave out `children` for a category without others below it. */
const node = (nodeid: number, tnode: string, children?: ClassTreeNode[]): ClassTreeNode =>
  ({ nodeid, parentid: 0, fullname: `类${nodeid}`, tnode, children })

/** The service's tree: category 1 with 2 and 4 below it, and 3 below 2. */
const tree = () => node(1, '00000', [node(2, '00001', [node(3, '0000100001')]), node(4, '00002')])

async function opened(params: object, answers: Record<string, () => unknown> = {}) {
  // Calls without an answer of their own get the tree. The lookup happens at each call, so a test
  // can swap an answer later.
  const calls = fakeService(({ name }) => (answers[name] ?? tree)())
  const page = openedPage(DealerClassfiySelector, { bastype: 'goods', title: '商品分类', ...params })
  const finish = vi.spyOn(page, 'finish').mockReturnValue()
  await settled()
  // Finds categories of the open level only, so a test must go to the right level first.
  const shown = (id: number) => page.childenData.find(({ nodeid }) => nodeid === id)!
  const ids = (nodes = page.childenData) => nodes.map(({ nodeid }) => nodeid)
  return { page, calls, finish, shown, ids }
}

test('opens levels, goes back by the tabs above, and hands back one category or none', async () => {
  const { page, finish, shown, ids } = await opened({})
  page.save()
  expect(finish).toHaveBeenLastCalledWith({ parentid: '', parentfullname: '', parenttnode: '' })

  for (const id of [1, 2, 3]) page.toNextLevel(shown(id))
  expect([ids(), ids(page.levelArr)]).toEqual([[], [1, 2, 3]])
  // A tab leads to the level that contains its category, not to the one below: the tab of 3 lists
  // 3 and leaves 1 and 2 above.
  page.toCertainLevel(page.levelArr[2]!)
  expect([ids(), ids(page.levelArr)]).toEqual([[3], [1, 2]])
  page.choose(shown(3))
  // Moving to another level keeps the choice, so saving still hands back 3.
  page.toCertainLevel(page.levelArr[0]!)
  expect(ids()).toEqual([1])
  page.save()
  expect(finish).toHaveBeenLastCalledWith({ parentid: 3, parentfullname: '类3', parenttnode: '0000100001' })
  // The first tap replaces 3 with 1, and the second takes 1 back, which leaves no choice.
  page.choose(shown(1))
  page.choose(shown(1))
  page.save()
  expect(finish).toHaveBeenLastCalledWith({ parentid: '', parentfullname: '', parenttnode: '' })
})

test('opens at the category that the record has', async () => {
  // The id is given as text and still matches the numeric `nodeid` 3.
  const { page, finish, ids } = await opened({ present: '3' })
  expect([ids(), ids(page.levelArr)]).toEqual([[3], [1, 2]])
  page.save()
  expect(finish).toHaveBeenLastCalledWith({ parentid: 3, parentfullname: '类3', parenttnode: '0000100001' })
})

test('hands back several categories in the order of the tree, and has them checked the next time', async () => {
  const first = await opened({ filtertype: true })
  first.page.toNextLevel(first.shown(1))
  // Chosen as 4, then 2, but handed back as '2,4'.
  for (const id of [4, 2]) first.page.choose(first.shown(id))
  first.page.save()
  const { allinData, ...choice } = first.finish.mock.lastCall![0] as { allinData: ClassTreeNode[] }
  expect(choice).toEqual({ parentid: '2,4', parentfullname: '类2,类4', parenttnode: '00001,00002' })

  // The tree handed back before carries the checks, and with it the page asks the service for
  // nothing.
  const next = await opened({ filtertype: true, allinData })
  next.page.toNextLevel(next.shown(1))
  expect(next.page.childenData.map(row => next.page.isChosen(row))).toEqual([true, true])
  expect(next.calls).toHaveLength(0)
  // Without "确定" the opener's tree keeps its checks.
  next.page.choose(next.shown(2))
  expect(allinData[0]!.children![0]!.status).toBe(true)
})

test('adds a category to the open level, once, and chooses it', async () => {
  // The add swaps in a larger tree, so category 9 can only show up if the page loads the tree
  // again afterwards.
  let grown = tree()
  const { page, calls, shown, ids } = await opened({ bastype: 'customer' }, {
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
  // Confirmed before a name is entered. The single add found below shows that this stores nothing.
  await page.onsureunit()
  page.unitvalues.unitname = '新类'
  // Two confirms at once must still lead to one add.
  await Promise.all([page.onsureunit(), page.onsureunit()])
  const added = calls.filter(({ name }) => name === 'add')
  expect(added).toMatchObject([{ data: { bastype: 'customer', isparent: true, data: { fullname: '新类', code: '07', parentid: 4 } } }])
  // The page is back at the level below 4, with 9 chosen and the dialog closed.
  expect([ids(), page.radioNodeid, page.addShow]).toEqual([[9], 9, false])
})

test('a tree that failed to load can be loaded again', async () => {
  const answers = { getbaseinfotree: (): unknown => new ApiResult('error', '') }
  const { page } = await opened({}, answers)
  expect(page.state).toBe('failed')
  // `opened` kept a reference to this object, so the next load gets the tree.
  answers.getbaseinfotree = tree
  await page.initData()
  expect(page.state).toBe('loaded')
})
