/*
 * Checks that ticks on the powers page and the saves behind them stay in step, though ticks change
 * at once and saves go out one after another. Calls that the fake service has no reply for stay
 * open until the test answers or fails them, which lets it look at the page between two saves. The
 * first test covers order and refusal, the second leaving the page and a change of sign-in.
 */
import { expect, test, vi } from 'vitest'
import { BillType } from '@/core/bills/BillType'
import { openedPage } from '@/core/openedPage'
import { feedback } from '@/platform/feedback'
import { ApiResult } from '@/services/ApiResult'
import { fakeService, settled } from '@/services/fakeService'
import { Request } from '@/services/request'
import { AuthorityCommon } from './authorityCommon'
import { menuOf } from './powerMenus'

const entry = (menuid: number, billtype: number, powertypes: number[]) => ({ menuid, title: String(menuid), billtype, powertypes, children: [] })

test('quick taps are saved in their order; after a refusal the page shows again what the post may do', async () => {
  let allowed = [15]
  const calls = fakeService(({ name }) => name === 'GetGridSource' ? { menuid: 1, title: '销售', children: [entry(11, BillType.Sale, allowed)] } : undefined)
  // `menuOf` drops operation 3, which has no name in `powerMenus`. That leaves 15 (查看) at index 0
  // and 8 (操作) at index 1.
  const menu = menuOf({ menuid: 1, title: '销售', children: [{ menuid: 10, title: '单据', children: [entry(11, BillType.Sale, [3, 15, 8])] }] })
  // Ticked on an earlier visit.
  menu.children[0]!.powertypes[1]!.checked = true

  // The tick on 8 is gone after loading, because the service's answer allows only 15.
  const page = openedPage(AuthorityCommon, { data: menu, roleid: 2 })
  await settled()
  const [sale] = page.menu.children as [typeof menu.children[0]]
  const ticked = () => sale.powertypes.filter(({ checked }) => checked).map(({ powertypename }) => powertypename)
  expect(ticked()).toEqual(['查看'])

  // Each tap reverses the tick that the one before has set, so the three changes are on, off, on.
  // Only one save is open at a time; answering it lets the next go out.
  for (let tap = 0; tap < 3; tap++) page.toggle(sale, sale.powertypes[1]!)
  await settled()
  for (const checked of [true, false, true]) {
    const save = calls.at(-1)!
    expect(save.data).toMatchObject({ power: [{ billtype: BillType.Sale, powers: [{ powertypeid: 8, checked }] }], roleid: 2 })
    await save.answer({})
  }
  // One load and three saves.
  expect(calls).toHaveLength(4)
  expect(ticked()).toEqual(['查看', '操作'])

  // The answer to the load that follows the refusal. Both operations are ticked, so `toggleEntry`
  // unticks both at once, and the failed save brings them back from the service.
  allowed = [15, 8]
  page.toggleEntry(sale)
  expect(ticked()).toEqual([])
  await settled()
  await calls.at(-1)!.fail(new ApiResult('error', '没有权限', undefined, '', true))
  expect(ticked()).toEqual(['查看', '操作'])
})

test('leaving waits for changes that are being saved; those that still wait never go out under the next sign-in', async () => {
  const calls = fakeService()
  const menu = menuOf({ menuid: 1, title: '销售', children: [entry(11, BillType.Sale, [15, 8])] })
  const page = openedPage(AuthorityCommon, { data: menu, roleid: 2 })
  // Stands in for the real navigation, so that leaving can be observed.
  const left = vi.spyOn(page as unknown as { navigate(): void }, 'navigate').mockReturnValue()
  const answer = async (at: number) => {
    await vi.waitFor(() => expect(calls).toHaveLength(at + 1))
    await calls[at]!.answer({ menuid: 1, title: '销售', children: [] })
  }
  await answer(0)
  const [sale] = page.menu.children
  const tap = () => page.toggle(sale!, sale!.powertypes[0]!)

  tap()
  tap()
  expect(page.onBackPress()).toBe(true)
  await answer(1)
  expect(left).not.toHaveBeenCalled()
  // On a slow line the operator is asked whether to leave all the same, until everything is saved.
  await vi.waitFor(() => expect(feedback.dialogs[0]?.title).toBe('正在保存，确定退出吗?'))
  await answer(2)
  expect(left).toHaveBeenCalledOnce()
  expect(feedback.dialogs).toEqual([])

  // The first of these saves is call 3. The second still waits in the queue when the token
  // changes, and must not follow once call 3 is answered.
  tap()
  tap()
  await vi.waitFor(() => expect(calls).toHaveLength(4))
  Request.setToken('next', 'operator')
  await answer(3)
  expect(calls).toHaveLength(4)
})
