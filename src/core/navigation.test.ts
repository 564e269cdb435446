/*
 * Drives the page stack through the navigation functions, without real components. `load` stands
 * in for a page's component: it attaches handlers that write each event to `log`, and the tests
 * compare that log and the routes on the stack. An opened page has to be loaded before its events
 * can be seen, so most steps go through `open`, which does both.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { defineComponent, nextTick } from 'vue'
import { feedback, showModal } from '@/platform/feedback'
import { attachPage, type PageEvents, pageStack, startPages, topPage } from '@/platform/pages'
import { manifest } from '../manifest'
import { finishFrom, goBackWith, navigateFrom, openInPlace, openPage, openTab, relaunchPage, viewNameOf } from './navigation'
import { PageParamStore } from './PageParamStore'
import { RouteTable } from './routes'

const tabs = manifest.tabBar.map(item => item.page)
/**
 * Has an entry in the route table but no page file; the loader below returns undefined for it.
 */
const missing = new Set(['pages/baseinfo/basicmanage/posteditor'])
let log: string[]

/** Lets the page that was just opened load, as its component would. */
async function load(more: object = {}) {
  // A few turns of the microtask queue let the loader's promise settle, so that the new page is on
  // top when it is read.
  await Promise.resolve().then(() => {}).then(() => {})
  const entry = topPage()!
  // A page that is already attached, such as a tab shown again or the old top after a refused
  // opening, must not load twice.
  if (entry.events) return entry
  const name = viewNameOf(entry.route)
  const events: PageEvents & { onPageResult(data: unknown, from: string): void } = {
    onLoad: () => log.push(`${name} load`),
    onShow: () => log.push(`${name} show`),
    onHide: () => log.push(`${name} hide`),
    onUnload: () => log.push(`${name} unload`),
    onPageResult: (data, from) => log.push(`${name} result ${JSON.stringify(data)} of ${from}`),
    ...more,
  }
  attachPage(entry, events)
  return entry
}

async function open(name: string, more?: object) {
  openPage({ name })
  return load(more)
}

/**
 * From the bottom of the stack to the top, so the last name is the page on display.
 */
const routes = () => pageStack.pages.map(page => viewNameOf(page.route))

// Each test starts with the entry page loaded and an empty log; its own load and show events are
// left out.
beforeEach(async () => {
  log = []
  startPages({
    load: (route) => {
      if (missing.has(route)) return undefined
      // The promise for this page never settles, like files that never arrive.
      return route.endsWith('/rebuild') ? new Promise(() => {}) : Promise.resolve(defineComponent({}))
    },
    tabs,
    onLoadError: () => log.push('load error'),
  }, manifest.entry)
  await load()
  log = []
})

describe('navigation', () => {
  it('finds one page for each view name', () => {
    const files = Object.keys(import.meta.glob('../pages/**/*.vue'))
    for (const [name, path] of RouteTable) {
      if (missing.has(path.slice(1))) continue
      // The names must be unique across all folders, since a page is opened by its name alone.
      expect(files.filter(file => file.endsWith(`/${name}.vue`))).toEqual([`..${path}.vue`])
    }
  })

  it('hands a parameter record over by reference, once', async () => {
    const record = { lines: [1] }
    openPage({ name: 'stockeditor', data: record })
    const { query } = await load()
    expect(PageParamStore.getPageParam(query.__param_id__!)).toBe(record)
    // The first reading removed the record, so a second one finds nothing.
    expect(PageParamStore.getPageParam(query.__param_id__!)).toBeUndefined()
  })

  // The first name has no route; the second has one, but no page to load.
  it.each(['nosuchview', 'posteditor'])('opens nothing for %s', async (name) => {
    await open(name)
    expect(routes()).toEqual(['login'])
  })

  it('gives the receiver its result before its show event, and closes the page above before the next loads', async () => {
    await open('register')
    log = []
    // The key `data` is present, so a result is delivered although its value is undefined. Called
    // without it, as in the test of plain back below, nothing is delivered.
    goBackWith({ data: undefined })
    openInPlace({ name: 'license' })
    await load()
    expect(log).toEqual([
      'login result undefined of register', 'register hide', 'register unload', 'login show',
      'login hide', 'login unload', 'license load', 'license show',
    ])
  })

  it('closes down to and including the named page', async () => {
    for (const name of ['stockmanage', 'stockeditor', 'customermanage', 'customereditor']) await open(name)
    log = []
    // The named page closes too, so the result goes to the page beneath it. The sender is the page
    // that was on top, not the named one.
    goBackWith({ name: 'stockmanage', data: 1 })
    expect(routes()).toEqual(['login'])
    expect(log[0]).toBe('login result 1 of customereditor')
  })

  it('delivers nothing on plain back and never closes the last page', async () => {
    await open('register')
    goBackWith()
    // Here login is the last page left, and it has to stay.
    goBackWith()
    expect(routes()).toEqual(['login'])
    expect(log.filter(line => line.includes('result'))).toEqual([])
  })

  it('lets a page open another one while it takes a result; a covered page can open none', async () => {
    const opener = await open('saleorderdraft', {
      // `opener` is assigned by the time this runs, as a result arrives only after the page has
      // been opened.
      onPageResult: () => navigateFrom(opener, () => openPage({ name: 'goodsselector' })),
    })
    await open('customerselector')
    // The selector covers the opener now, so this call must do nothing.
    navigateFrom(opener, () => openPage({ name: 'license' }))
    expect(routes()).toEqual(['login', 'saleorderdraft', 'customerselector'])
    goBackWith({ data: {} })
    await load()
    expect(routes()).toEqual(['login', 'saleorderdraft', 'goodsselector'])
  })

  it('tells the opener of a page that was left while it was storing, but nobody after a relaunch', async () => {
    const list = await open('stockmanage')
    const editor = await open('stockeditor')
    goBackWith()
    log = []
    // The editor has already left the stack, but the list is still there and gets the result.
    finishFrom(editor, list, { data: 1 })
    relaunchPage({ name: 'login' })
    await load()
    // The relaunch removed the list, so this second result has no receiver and is dropped.
    finishFrom(editor, list, { data: 2 })
    expect(log.filter(line => line.includes('result'))).toEqual(['stockmanage result 1 of stockeditor'])
    expect(routes()).toEqual(['login'])
  })

  it('keeps the result of a page that finishes while another covers it, and closes it when it shows again', async () => {
    const list = await open('stockmanage')
    const editor = await open('stockeditor')
    await open('storeselector')
    // Closing now would take away the page that the operator is using, so the stack stays as it is
    // until the editor shows again.
    finishFrom(editor, list, { data: 'saved' })
    expect(routes()).toEqual(['login', 'stockmanage', 'stockeditor', 'storeselector'])
    log = []
    goBackWith()
    // The editor closes itself only after it has come back on top, hence the wait for a tick.
    await nextTick()
    expect(routes()).toEqual(['login', 'stockmanage'])
    expect(log).toContain('stockmanage result "saved" of stockeditor')
  })

  it.each<[string, () => unknown]>([
    ['closes', () => goBackWith()],
    ['is replaced', () => openInPlace({ name: 'license' })],
    ['is covered', () => openPage({ name: 'license' })],
    ['closes with all others', () => relaunchPage({ name: 'login' })],
  ])('cancels a question when its page %s, and shows no question of a page that was left', async (_, leave) => {
    await open('license')
    const page = await open('register')
    const answer = showModal({ title: '确定删除?' })
    // The question is still open at this point; leaving must settle its promise, or whoever awaits
    // it would hang.
    leave()
    await load()
    expect(await answer).toBe('cancel')
    // A delta larger than the stack closes down to the last page, so `page` is gone in every case
    // before the next question names it as owner.
    goBackWith({ delta: 9 })
    expect(await showModal({ title: '还要继续?' }, page)).toBe('cancel')
  })

  it('keeps the question of a page that has just taken the result of another one', async () => {
    // The question belongs to the bill and is asked while the selector is closing, so cancelling
    // the selector's questions must not touch it.
    const bill = await open('saleorderdraft', { onPageResult: () => void showModal({ title: '是否替换单价?' }, bill) })
    await open('customerselector')
    goBackWith({ data: {} })
    expect(feedback.dialogs).toMatchObject([{ title: '是否替换单价?' }])
  })

  it('opens one page for two quick taps while its files are still on their way', async () => {
    // Neither call has a page on the stack yet, so the second must be recognised while the first
    // is still loading.
    openPage({ name: 'moremenu' })
    openPage({ name: 'moremenu' })
    await load()
    expect(routes()).toEqual(['login', 'moremenu'])
  })

  it('lets another page open while the files of one never come', async () => {
    openPage({ name: 'rebuild' })
    openPage({ name: 'posteditor' })
    // Asking for a page that does not exist must not end the wait for the one before it.
    expect(pageStack.fetching).toBe(true)
    await open('moremenu')
    expect(routes()).toEqual(['login', 'moremenu'])
    expect(pageStack.fetching).toBe(false)
  })

  it('lets a page finish on the result of another one, also where that fails', async () => {
    const editor = await open('stockeditor', {
      onPageResult: () => {
        // The page asks to close while it is still handling a result. The error thrown next must
        // reach the caller below without losing that request.
        navigateFrom(editor, () => goBackWith({ data: 'saved' }))
        throw new Error('no such field')
      },
    })
    await open('storeselector')
    log = []
    expect(() => goBackWith({ data: 1 })).toThrow('no such field')
    expect(routes()).toEqual(['login'])
    expect(log).toContain('login result "saved" of stockeditor')
  })

  it('tells the page on display, once, that the client comes back to sight on another day', async () => {
    vi.useFakeTimers({ now: new Date(2026, 11, 31, 21), toFake: ['Date'] })
    const onNewDay = vi.fn()
    const comesBack = () => document.dispatchEvent(new Event('visibilitychange'))
    await open('about', { onNewDay })
    // The date is still the same, so coming back to sight tells the page nothing.
    comesBack()
    expect(onNewDay).not.toHaveBeenCalled()
    vi.setSystemTime(new Date(2027, 0, 1, 8))
    comesBack()
    // The second return falls on the day already reported, so the count stays at one.
    comesBack()
    expect(onNewDay).toHaveBeenCalledTimes(1)
    vi.useRealTimers()
  })

  it('keeps tab pages until a relaunch', async () => {
    openTab({ url: '/pages/tab/index/index' })
    const home = await load()
    openTab({ url: '/pages/tab/my/my' })
    await load()
    await open('about')
    log = []
    // The relative address leads to the same tab as the absolute one above.
    openTab({ url: '../tab/index/index' })
    await load()
    // The very same entry is back on top, so it shows again without loading.
    expect(topPage()).toBe(home)
    expect(log).toEqual(['about hide', 'about unload', 'index show'])

    relaunchPage({ name: 'login', data: {} })
    await load()
    expect(pageStack.tabs).toEqual([])
    // The first three lines were compared above. The tab that was out of sight unloads without a
    // hide event, as it was hidden before.
    expect(log.slice(3)).toEqual(['index hide', 'index unload', 'my unload', 'login load', 'login show'])
  })
})
