/*
 * Checks that configuration reads answer at once from what is held, that reloads run behind them,
 * and that a change of session drops everything. The fake service puts each request into `calls`,
 * where a test answers or fails it by hand, so a test decides when a reply arrives. Powers are set
 * directly and then asked for by code and operation.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { watchEffect } from 'vue'
import { type Call, fakeService } from '@/services/fakeService'
import { Request } from '@/services/request'
import { BillType } from './bills/BillType'
import { config } from './config'
import { PowerType } from './records'

let calls: Call[]

beforeEach(() => {
  // Faking nothing but `Date` lets promises run as usual while a test moves the clock that ages
  // the records.
  vi.useFakeTimers({ now: new Date(2026, 11, 25), toFake: ['Date'] })
  calls = fakeService()
  localStorage.clear()
  // Without a token the loaders return before they ask, and no call would be recorded.
  Request.setToken('s', 'tok')
})

describe('the company configuration', () => {
  it('is read without a call for ten minutes, then reloads once in the background and redraws its readers', async () => {
    config.setErpCfg({ MoneyPrecision: 2 })
    const drawn: unknown[] = []
    // With `sync` the effect runs within the change itself, so `drawn` needs no wait for a tick.
    const stop = watchEffect(() => drawn.push(config.getErpCfg().MoneyPrecision), { flush: 'sync' })
    vi.advanceTimersByTime(600_000)
    config.getErpCfg()
    expect(calls).toEqual([])

    vi.advanceTimersByTime(1)
    // Both reads return the old 2. The second finds the reload under way and sends nothing.
    expect([config.getErpCfg().MoneyPrecision, config.getErpCfg().MoneyPrecision]).toEqual([2, 2])
    expect(calls).toHaveLength(1)
    await calls[0]!.answer({ MoneyPrecision: 3 })
    expect(drawn).toEqual([2, 3])
    stop()
  })

  it('keeps what it has when a reload fails or brings no record', async () => {
    config.setErpCfg({ MoneyPrecision: 3 })
    config.getErpCfg(true)
    await calls[0]!.fail()
    config.getErpCfg(true)
    // `asRecord` turns null into undefined, which must not replace the held record.
    await calls[1]!.answer(null)
    expect(config.getErpCfg()).toEqual({ MoneyPrecision: 3 })
  })

  it('is not replaced by a reload that began before it was set', async () => {
    config.getErpCfg(true)
    config.setErpCfg({ MoneyPrecision: 4 })
    await calls[0]!.answer({ MoneyPrecision: 1 })
    expect(config.getErpCfg().MoneyPrecision).toBe(4)
  })
})

it('leaves nothing of one operator for the next, and asks nothing while nobody is signed in', () => {
  config.setCurentUser({ userinfo: { CID: 1, CurrentProfileid: 9, IsSU: true } })
  config.setErpCfg({ ViewCost: true })
  config.setAllPowers({ 20: [15] })
  // A changed session makes `records` build a new `SessionRecords`, so the reads below find
  // nothing.
  Request.clearToken()
  expect([config.getCurentUser(), config.getErpCfg(), config.hasPower(20, PowerType.View)]).toEqual([{}, {}, false])
  expect(calls).toEqual([])
})

it('asks for a missing user once at a time', async () => {
  expect([config.getCurentUser(), config.getCurentUser()]).toEqual([{}, {}])
  expect(calls).toHaveLength(1)
  await calls[0]!.answer({ userinfo: { CID: 3 } })
  expect(config.getCurentUser().CID).toBe(3)
})

describe('powers', () => {
  beforeEach(() => {
    config.setCurentUser({ userinfo: { CID: 3 } })
    config.setAllPowers({ 20: [], [BillType.SaleReturn]: [8], 0: [15] })
  })

  // A list with any operation in it also grants View: [8] grants Enable and View, but not Print.
  // An empty list and an absent code grant nothing.
  it.each([
    [20, PowerType.View, false],
    [BillType.SaleReturn, PowerType.View, true],
    [BillType.SaleReturn, PowerType.Enable, true],
    [BillType.SaleReturn, PowerType.Print, false],
    [BillType.Sale, PowerType.View, false],
  ])('%i, operation %i: %s', (code, type, held) => {
    expect(config.hasPower(code, type)).toBe(held)
  })

  it('decide which menu entries show', () => {
    // One viewable code is enough for an entry. An entry without codes stays, while '0' is a
    // non-empty text and is checked as code 0.
    const entries = ['604,602', '604,20', '', undefined, '0'].map(billtype => ({ billtype }))
    expect(config.getShowMenu(entries).map(entry => entry.billtype)).toEqual(['604,602', '', undefined, '0'])
  })

  it('are all held by an administrator', () => {
    config.setCurentUser({ userinfo: { IsAdministrator: 1 } })
    expect(config.hasPower(BillType.Sale, PowerType.Print)).toBe(true)
  })
})
