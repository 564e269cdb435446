/*
 * Tests the device tools from outside: key events stand for the scanner and the person, stubbed
 * browser globals for network and sharing, and spies for sound and navigation. The scanner tests
 * send keys at chosen gaps and compare the codes that reach the callbacks, the text left in fields
 * and the keys that were not cancelled. A reader that a test opens has to be ended again, or it
 * would go on receiving the codes of later tests.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { feedback } from '@/platform/feedback'
import type { ShareOptions } from '@/platform/share'
import { tools } from './tools'

// A plugin left on `window` would take precedence over the browser's own sharing in the next test.
beforeEach(() => {
  vi.unstubAllGlobals()
  window.tallyfenPlugins = undefined
})

/** Types a text. Gives those of its keys that would still press the focused button. */
function type(text: string, gap: number, target: EventTarget = document.body, end = ['Enter'], repeat = false) {
  return [...text, ...end].filter((key) => {
    vi.advanceTimersByTime(gap)
    const event = new KeyboardEvent('keydown', { key, repeat: repeat && key !== 'Enter', bubbles: true, cancelable: true })
    // Gives the event the time of the fake clock, so that two keys lie exactly `gap` milliseconds
    // apart.
    Object.defineProperty(event, 'timeStamp', { value: Date.now() })
    // `dispatchEvent` gives false once a listener has cancelled the event, so what remains are the
    // blanks and Enters that nobody stopped.
    return target.dispatchEvent(event) && [' ', 'Enter'].includes(key)
  })
}

describe('the scanner', () => {
  beforeEach(() => {
    vi.useFakeTimers()
  })

  it('differs from a person by its speed', () => {
    const codes: string[] = []
    const end = tools.initScan(code => codes.push(code))
    type('6901234567892', 10)
    type('6901234567892', 150)
    type('120', 85)
    type('1200', 50)
    type('6901234567892', 90)
    type('100305', 50)
    type('10030', 100)
    type('12', 10)
    type('ABC-1', 10)
    end()
    type('6901234567892', 10)
    // Length counts as well as speed: at 50 ms, 100305 is a code and 1200 is not, and 12 is none
    // even at 10 ms. The last text comes after `end` and reaches nobody.
    expect(codes).toEqual(['6901234567892', '6901234567892', '100305', '10030', 'ABC-1'])
  })

  it('puts back the text of a remark into which it typed, and leaves its code in a field that asks for one', async () => {
    const [remark, asked] = [{}, { takesCodes: '' }].map((dataset) => {
      const field = document.body.appendChild(document.createElement('input'))
      // A dispatched key event types nothing by itself, so this listener does the browser's part
      // and adds the character.
      field.addEventListener('keydown', event => field.value += event.key === 'Enter' ? '' : event.key)
      Object.assign(field.dataset, dataset)
      return field
    }) as [HTMLInputElement, HTMLInputElement]
    const codes: string[] = []
    const texts: string[] = []
    // Setting `value` from a script fires no input event, so the single entry expected here comes
    // from putting the old text back.
    remark.addEventListener('input', () => texts.push(remark.value))
    const end = tools.initScan(code => codes.push(code))
    type('ok', 150, remark)
    vi.advanceTimersByTime(500)
    expect(type('6901234567892', 10, remark, ['Enter', 'Enter'])).toEqual([])
    expect(type(' quick', 70, remark)).toEqual([' ', 'Enter'])
    type(' 123', 40, remark)
    vi.advanceTimersByTime(500)
    // A key held down also sends characters quickly. They are marked as repeated, and the dashes
    // must stay in the remark.
    type('-----', 30, remark, ['Enter'], true)
    type('111', 10, asked)
    await Promise.resolve()
    end()
    // Same speed as a scan, but no page listens any more, so the digits stay in the remark.
    type('222', 10, remark)
    expect([codes, texts, remark.value, asked.value]).toEqual([['6901234567892'], ['ok'], 'ok quick 123-----222', '111'])
  })

  // The columns are the text typed slowly beforehand, the keys, their gap in milliseconds and the
  // final text. The field starts with 690, so 12 and then 345678 at 90 ms add up to 69012345678,
  // while a scan at 60 ms leaves only its own code.
  it.each([
    ['a scanner', '', '6988888888880', 10, '6988888888880'],
    ['a slow scanner', '', '100305', 60, '100305'],
    ['a slow scanner after a person', '12', '6988888888880', 60, '6988888888880'],
    ['a person', '', '12345', 150, '69012345'],
    ['a person who ends quickly', '12', '345678', 90, '69012345678'],
  ])('replaces the text of a field for codes, also if no page listens; typing adds to it: %s', (_, before, keys, gap, text) => {
    const field = document.body.appendChild(document.createElement('input'))
    field.addEventListener('keydown', event => field.value += event.key === 'Enter' ? '' : event.key)
    field.dataset.takesCodes = ''
    field.value = '690'
    tools.closeScan()
    type(before, 200, field, [])
    vi.advanceTimersByTime(500)
    expect(type(keys, gap, field)).toEqual(['Enter'])
    expect(field.value).toBe(text)
  })

  it('presses no button with the blanks and Enters that it types, and leaves those of a person', () => {
    const codes: string[] = []
    const end = tools.initScan(code => codes.push(code))
    expect(type('A 1', 10, document.body, ['Enter', 'Enter'])).toEqual([])
    expect(codes).toEqual(['A 1'])
    // Sends a lone Enter 150 ms after the scan, which must count as the person's own.
    expect(type('', 150)).toEqual(['Enter'])
    vi.advanceTimersByTime(500)
    expect(type('35', 85)).toEqual(['Enter'])
    end()
  })

  it('gives its codes to the page that asked last, and after that page has ended to the one before', () => {
    const [below, above] = [vi.fn(), vi.fn()]
    const endBelow = tools.initScan(below)
    const endAbove = tools.initScan(above)
    type('111', 10)
    endAbove()
    // The lower page still listens here, so this call must not switch the scanner off: 222 has to
    // arrive there.
    tools.closeScan()
    type('222', 10)
    endBelow()
    expect(above.mock.calls).toEqual([['111']])
    expect(below.mock.calls).toEqual([['222']])
  })
})

describe('versions', () => {
  it.each([['1.0.1', 101], ['1.0.10', 1010], ['', 0], ['1.0b', NaN]])('%s counts as %d', (text, number) => {
    expect(tools.getVersionNumber(text)).toBe(number)
  })

  it.each([
    ['[{\'verName\':\'1.0.2\',\'apkPath\':\'https://a.example/a.apk\'},{\'verName\':\'9\'}]', '1.0.2'],
    ['[]', undefined],
    ['', undefined],
    ['<html>', undefined],
    ['[1]', undefined],
  ])('the file %s offers %s', async (text, expected) => {
    // Other requests get an empty JSON object, so only the version file differs between the rows.
    vi.stubGlobal('fetch', async (url: string) => new Response(url.endsWith('version.txt') ? text : '{}'))
    const found = vi.fn()
    await tools.checkNewVersion(found)
    expect(found.mock.calls.map(([version]) => version.verName)).toEqual(expected ? [expected] : [])
  })

  it('are never downloaded from an address that would run a script', () => {
    const assign = vi.spyOn(location, 'assign').mockImplementation(() => {})
    tools.doUpdateApp('javascript:alert(1)')
    tools.doUpdateApp('https://a.example/a.apk')
    expect(assign.mock.calls).toEqual([['https://a.example/a.apk']])
  })
})

describe('sharing', () => {
  const options: ShareOptions = { title: '', text: '', imgUrl: '', url: 'https://a.example/1', filename: '', type: '' }
  const share = () => new Promise(resolve => tools.share(options, resolve))

  it('copies the link where the device can\'t share, unless the operator changed their mind', async () => {
    const writeText = vi.fn(async () => {})
    vi.stubGlobal('navigator', { clipboard: { writeText } })
    expect(await share()).toBe('链接已复制，可以粘贴发送')
    expect(writeText).toHaveBeenCalledExactlyOnceWith(options.url)

    // Browsers reject with AbortError when the person closes the share sheet. The link must not be
    // copied then, so the count stays at one.
    vi.stubGlobal('navigator', { share: async () => { throw new DOMException('', 'AbortError') }, clipboard: { writeText } })
    expect(await share()).toBeUndefined()
    expect(writeText).toHaveBeenCalledOnce()
  })

  it('asks for another tap if the link took too long to come', async () => {
    // Browsers reject with NotAllowedError when the tap that allows sharing is too long ago.
    // Confirming the dialog is a fresh tap, and the second attempt succeeds.
    const shared = vi.fn().mockRejectedValueOnce(new DOMException('', 'NotAllowedError')).mockResolvedValue(undefined)
    vi.stubGlobal('navigator', { share: shared })
    // Not awaited yet, because sharing only ends after the dialog below is answered.
    const end = share()
    await vi.waitFor(() => expect(feedback.dialogs).toHaveLength(1))
    feedback.dialogs[0]!.answer('confirm')
    expect(await end).toBeUndefined()
    expect(shared).toHaveBeenCalledTimes(2)
  })

  it('prefers the plugin of a wrapping app', async () => {
    window.tallyfenPlugins = { share: { share: (given: ShareOptions, callback: (message: string) => void) => callback(`shared ${given.url}`) } }
    expect(await share()).toBe('shared https://a.example/1')
  })
})

it('ends a sound after five seconds', () => {
  vi.useFakeTimers()
  // Replaced so that no real media is played; like the real method, it returns a promise.
  const play = vi.spyOn(HTMLMediaElement.prototype, 'play').mockResolvedValue()
  const pause = vi.spyOn(HTMLMediaElement.prototype, 'pause').mockImplementation(() => {})
  tools.playMusic('')
  expect(play).not.toHaveBeenCalled()
  tools.playMusic('scan_success')
  expect((play.mock.contexts[0] as HTMLMediaElement).src).toContain('/static/music/scan_success.mp3')
  vi.advanceTimersByTime(4999)
  expect(pause).not.toHaveBeenCalled()
  vi.advanceTimersByTime(1)
  expect(pause).toHaveBeenCalledOnce()
})
