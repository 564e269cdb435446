/*
 * Unit tests of what pages inherit from BasePage: taking results from selectors, pickers and the
 * keyboard, closing overlays, and reporting failures and loading. No view is mounted. The tests
 * call the handlers themselves, on a bare Page or on one that pageWith has attached to a scope and
 * fake controls. The notice in feedback is shared by the whole module, so tests that read it reset
 * it first.
 */
import { describe, expect, it, vi } from 'vitest'
import { nextTick } from 'vue'
import { config } from '@/core/config'
import { paramsToJson } from '@/core/PageParamStore'
import { feedback } from '@/platform/feedback'
import type { PageEntry } from '@/platform/pages'
import { ApiResult } from '@/services/ApiResult'
import { fakeService } from '@/services/fakeService'
import { Request } from '@/services/request'
import { callsOut } from '@/services/waiting'
import { BasePage } from './BasePage'
import { type Overlay, PageScope } from './overlay'

class Page extends BasePage {
  conditionparam: Record<string, unknown> = {}
  /**
   * Starts as a text that no test hands over, so that even a call with undefined leaves a trace.
   */
  chosen: unknown = 'nothing'
  /**
   * Needs the page as this, though the tests pass it unbound: BasePage has to call it on the page.
   */
  onChosen(result: unknown) { this.chosen = result }
}

/** A page on its screen, with the given controls under their reference names. */
function pageWith(controls: Record<string, unknown> = {}) {
  const page = new Page()
  const scope = new PageScope()
  page.attach({ entry: { route: 'pages/user/login' } as PageEntry, scope, refs: () => controls })
  return { page, scope }
}

describe('BasePage', () => {
  it('fills the target from one row, several rows or no choice', () => {
    const page = new Page()
    const mapping = { sid: 'id', sfullname: 'fullname' }
    const rows = [{ id: 3, fullname: 'A' }, { id: 5, fullname: 'B' }]
    // One row keeps the types of its values, several are joined into texts such as '3,5', and no
    // choice writes null. The last row has a field named length that is 0, and must not pass for
    // an empty list.
    const cases: [unknown, unknown][] = [
      [rows[0], { sid: 3, sfullname: 'A' }],
      [rows, { sid: '3,5', sfullname: 'A,B' }],
      [[], { sid: null, sfullname: null }],
      [undefined, { sid: null, sfullname: null }],
      [{ id: 7, fullname: '木板', length: 0 }, { sid: 7, sfullname: '木板' }],
    ]
    for (const [result, expected] of cases) {
      const target = {}
      page.execCallbackAndMapping(page.onChosen, target, mapping, result)
      expect(target).toEqual(expected)
      expect(page.chosen).toEqual(result)
    }
  })

  it('runs the callback of a selector once, and never after the selector was left without a choice', () => {
    const page = new Page()
    page.openSelector('store', {}, page.onChosen)
    page.onPageResult({ sid: 1 }, 'storeselector')
    expect(page.chosen).toEqual({ sid: 1 })
    // The first result has used up the callback, so this one changes nothing.
    page.onPageResult({ sid: 2 }, 'storeselector')
    expect(page.chosen).toEqual({ sid: 1 })

    page.openSelector('store', {}, page.onChosen)
    // Returning without a result drops the callback. Otherwise the result of the next selector
    // would reach it.
    page.onReturn()
    page.onPageResult({ sid: 3 }, 'clerkselector')
    expect(page.chosen).toEqual({ sid: 1 })
  })

  it('writes a picked range into the record that has replaced the old one meanwhile', () => {
    const { page } = pageWith({ pickerDateRange: { show: vi.fn() } })
    const after = vi.fn()
    page.openPickerDateRange({}, page.conditionparam, undefined, undefined, after)
    // Replaced while the picker is open: the range must go into the new record and leave its
    // keywords alone.
    page.conditionparam = { keywords: '' }
    page.onDateRangeChange({ start: '2026-12-01', end: '2026-12-25' })
    expect(page.conditionparam).toEqual({ keywords: '', begindate: '2026-12-01', enddate: '2026-12-25' })
    expect(after).toHaveBeenCalledOnce()
  })

  it('writes a typed number into the record for which it was typed, even if another field of the page holds that by then', () => {
    const { page } = pageWith({ keyboard: { show: vi.fn() } })
    const line = page.conditionparam = { qty: 1 }
    page.openKeyboard({}, page.conditionparam, 'qty')
    // Now chosen holds the old record and conditionparam a new one. The typed 2 must still reach
    // the old one, and the 5 must stay.
    page.chosen = page.conditionparam
    page.conditionparam = { qty: 5 }
    page.onKeyboardInputChange(2)
    expect([line, page.conditionparam]).toEqual([{ qty: 2 }, { qty: 5 }])
  })

  it('closes the overlays on the back key in the order of opening, then the page', () => {
    const { page, scope } = pageWith()
    const closed: string[] = []
    const overlay = (name: string, showTime: number): Overlay => ({
      // A getter, so that an overlay counts as closed as soon as hidden has noted its name, and
      // the next press goes to the other one.
      get showPicker() { return !closed.includes(name) },
      showTime,
      hidden: () => closed.push(name),
    })
    // Added in the opposite order of their times, so that the order of adding can't give the right
    // result by chance. The third press finds nothing open and returns false.
    scope.overlays.add(overlay('picker', 5000)).add(overlay('drawer', 1000))
    const press = () => page.onBackPress()
    expect([press(), press(), press()]).toEqual([true, true, false])
    expect(closed).toEqual(['drawer', 'picker'])
  })

  it('reads address values as text, and keeps text that it cannot decode', () => {
    // The lone percent sign in 100% is no valid escape, and decodeURIComponent throws on it.
    expect(paramsToJson({ keywords: '%E7%BA%A2', share: '100%' })).toEqual({ keywords: '红', share: '100%' })
  })

  it.each([
    [new ApiResult('error', '库存不足'), '库存不足'],
    [new ApiResult('error'), '删除单据失败!'],
    [new ApiResult('logoff'), ''],
    [new ApiResult('negative_stock_error', '库存不足', undefined, '', true), ''],
  ])('tells of a failure once and never with an empty message (%o)', (error, text) => {
    feedback.notice = { kind: 'none', text: '', mask: false }
    new Page().showFailure(error, '删除单据失败!')
    expect(feedback.notice.text).toBe(text)
  })

  it('asks for the powers again when it is shown after a long time', () => {
    // Comes before the token and powers are set, so that any time noted from here on belongs to
    // the clock that is advanced below.
    vi.useFakeTimers()
    Request.setToken('s', 'tok')
    config.setAllPowers({})
    const calls = fakeService()
    const page = new Page()
    page.onReturn()
    expect(calls).toEqual([])
    // One millisecond more than ten minutes.
    vi.advanceTimersByTime(600_001)
    page.onReturn()
    expect(calls.map(({ method }) => method)).toEqual(['qx.erp.bll.bas.operator.getpowers'])
  })

  it('removes the loading indicator of its action when it closes', async () => {
    vi.useFakeTimers()
    feedback.notice = { kind: 'none', text: '', mask: false }
    const page = new Page()
    // The action never finishes, so nothing but closing the page can end its indicator.
    void page.exclusive('save', () => new Promise(() => {}))
    // Stands for a call to the service that is still out. The counter is shared, so the test
    // lowers it again at the end.
    callsOut.value++
    await nextTick()
    vi.advanceTimersByTime(1000)
    expect(feedback.notice.kind).toBe('loading')
    page.onUnload()
    await nextTick()
    vi.advanceTimersByTime(1000)
    expect(feedback.notice.kind).toBe('none')
    callsOut.value--
  })
})
