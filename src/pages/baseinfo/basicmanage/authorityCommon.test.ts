import { expect, test, vi } from 'vitest'
import { PageParamStore } from '@/core/PageParamStore'
import { feedback } from '@/platform/feedback'
import { ApiResult } from '@/services/ApiResult'
import request, { Request } from '@/services/request'
import { AuthorityCommon } from './authorityCommon'
import { menuOf } from './powerMenus'

const entry = (menuid: number, billtype: number, powertypes: number[]) => ({ menuid, title: String(menuid), billtype, powertypes, children: [] })

test('quick taps are saved in their order; after a refusal the marks are what the post holds', async () => {
  const held = new Set([15])
  const sent: boolean[] = []
  let refuse = false
  vi.spyOn(request, 'post').mockImplementation(async (method, data) => {
    const reply = (content: unknown) => ({ type: 'normal', reqid: '', msg: '', data: content }) as never
    if (method.endsWith('GetGridSource')) return reply({ menuid: 1, title: '销售', children: [entry(11, 604, [...held])] })
    const { power: [{ powers: [{ powertypeid, checked }] }] } = data as { power: [{ powers: [{ powertypeid: number, checked: boolean }] }] }
    // The first takes longest.
    await new Promise(resolve => setTimeout(resolve, sent.length ? 0 : 20))
    if (refuse) throw new ApiResult('error', '没有权限', undefined, '', true)
    sent.push(checked)
    held[checked ? 'add' : 'delete'](powertypeid)
    return reply({})
  })
  const menu = menuOf({ menuid: 1, title: '销售', children: [{ menuid: 10, title: '单据', children: [entry(11, 604, [3, 15, 8])] }] })
  // Left over from an earlier visit.
  menu.children[0]!.powertypes[1]!.checked = true

  const page = new AuthorityCommon()
  page.onLoad({ __param_id__: String(PageParamStore.setPageParam({ data: menu, roleid: 2 })) })
  await vi.waitFor(() => expect(page.record).toBe('there'))
  const [sale] = page.menu.children as [typeof menu.children[0]]
  const marks = () => sale.powertypes.map(({ powertypename, checked }) => checked && powertypename)
  expect(marks()).toEqual(['查看', false])

  for (let tap = 0; tap < 3; tap++) page.toggle(sale, sale.powertypes[1]!)
  await vi.waitFor(() => expect(sent).toEqual([true, false, true]))
  expect(marks()).toEqual(['查看', '操作'])

  refuse = true
  page.toggleEntry(sale)
  expect(marks()).toEqual([false, false])
  await vi.waitFor(() => expect(marks()).toEqual(['查看', '操作']))
})

test('leaving waits for what is being saved; what still waits never goes out under the next sign-in', async () => {
  const answers: (() => void)[] = []
  vi.spyOn(request, 'post').mockImplementation(() => new Promise((resolve) => {
    answers.push(() => resolve({ type: 'normal', reqid: '', msg: '', data: { menuid: 1, title: '销售', children: [] } as never }))
  }))
  const page = new AuthorityCommon()
  const left = vi.spyOn(page as unknown as { navigate(): void }, 'navigate').mockReturnValue()
  const data = menuOf({ menuid: 1, title: '销售', children: [entry(11, 604, [15, 8])] })
  page.onLoad({ __param_id__: String(PageParamStore.setPageParam({ data, roleid: 2 })) })
  const answer = async (at: number) => {
    await vi.waitFor(() => expect(answers).toHaveLength(at + 1))
    answers[at]!()
    await new Promise(done => setTimeout(done))
  }
  await answer(0)
  const [sale] = page.menu.children
  const tap = () => page.toggle(sale!, sale!.powertypes[0]!)

  tap()
  tap()
  expect(page.onBackPress()).toBe(true)
  await answer(1)
  expect(left).not.toHaveBeenCalled()
  // A slow line: the operator may go all the same. The question ends when all is saved.
  await vi.waitFor(() => expect(feedback.dialogs[0]?.title).toBe('正在保存，确定退出吗?'))
  await answer(2)
  expect(left).toHaveBeenCalledOnce()
  expect(feedback.dialogs).toEqual([])

  tap()
  tap()
  await vi.waitFor(() => expect(answers).toHaveLength(4))
  Request.setToken('next', 'operator')
  await answer(3)
  expect(answers).toHaveLength(4)
})
