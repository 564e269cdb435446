/*
 * Checks that a device is recognised from its user agent, and that layout units become pixels.
 * Each case replaces `navigator` and feeds what the platform code reads from it into the shared
 * `DeviceInfo`.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { getSystemInfo, unitsToPixels } from '@/platform/system'
import { DeviceInfo } from './device'

const chrome = 'AppleWebKit/537.36 (KHTML, like Gecko) Chrome/120.0 Mobile Safari/537.36'

/**
 * Without `model` the stub has no `userAgentData`, like a browser that does not offer it.
 */
function browse(userAgent: string, model?: string) {
  vi.stubGlobal('navigator', {
    userAgent,
    maxTouchPoints: 5,
    userAgentData: model && { getHighEntropyValues: async () => ({ model }) },
  })
  DeviceInfo.setSystemInfo(getSystemInfo())
}

beforeEach(() => vi.unstubAllGlobals())

describe('the device', () => {
  // N5SX and n5s fail because the short names must match whole and in capitals; NLS-MT fails
  // because a digit must follow.
  it.each([
    [`Mozilla/5.0 (Linux; Android 7.1.2; N5S Build/N2G47H; wv) ${chrome}`, 'android', 'N5S', true],
    [`Mozilla/5.0 (Linux; Android 7.1.2; N5SX) ${chrome}`, 'android', 'N5SX', false],
    [`Mozilla/5.0 (Linux; Android 7.1.2; n5s) ${chrome}`, 'android', 'n5s', false],
    [`Mozilla/5.0 (Linux; U; Android 8.1.0; zh-cn; NLS-MT90 Build/OPM) ${chrome}`, 'android', 'NLS-MT90', true],
    [`Mozilla/5.0 (Linux; Android 9; NLS-MT) ${chrome}`, 'android', 'NLS-MT', false],
    ['Mozilla/5.0 (iPhone; CPU iPhone OS 17_4 like Mac OS X) Safari/604.1', 'ios', 'iPhone', false],
    ['Mozilla/5.0 (Macintosh; Intel Mac OS X 10_15_7) Safari/604.1', 'ios', 'iPad', false],
    ['Mozilla/5.0 (X11; Linux x86_64) Chrome/120.0', 'web', '', false],
  ])('is known by %s', (agent, platform, model, PDA) => {
    browse(agent)
    expect(DeviceInfo).toMatchObject({ platform, model, PDA })
  })

  it('is known as a terminal also if the browser gives its model only on request', async () => {
    // The placeholder model K makes `setSystemInfo` ask for the real one. That answer comes in a
    // promise, so `PDA` turns true later.
    browse(`Mozilla/5.0 (Linux; Android 10; K) ${chrome}`, 'N2S000')
    await vi.waitFor(() => expect(DeviceInfo.PDA).toBe(true))
  })
})

it('turns layout units into whole pixels, at least one', () => {
  // A hundred units are one root font size, here 52 pixels: 101 units give 52.52, cut to 52, and 1
  // unit gives 0.52, raised to 1.
  document.documentElement.style.fontSize = '52px'
  expect([0, 1, 50, 101, 750, -50].map(unitsToPixels)).toEqual([0, 1, 26, 52, 390, -26])
})
