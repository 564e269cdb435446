/*
 * Checks when an update is offered and which address a confirmed offer opens, then the reload that
 * serves when there is no address. The rows run the real comparison, with only the platform and
 * the final download replaced.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { feedback } from '@/platform/feedback'
import * as system from '@/platform/system'
import * as version from '@/platform/version'
import { settled } from '@/services/fakeService'
import { tools } from './tools'
import { offerUpdate } from './update'

// Fixes the running version, so that the rows hold whatever the real package says.
vi.mock('../../package.json', () => ({ version: '1.0.1' }))
// Spying keeps the real functions but lets a row choose the platform.
vi.mock('@/platform/system', { spy: true })
vi.mock('@/platform/version', { spy: true })
afterEach(() => { vi.restoreAllMocks() })

test.each([
  ['1.0.2', 'android', 'a.apk'],
  ['1.0.10', 'ios', 'itms-apps://a'],
  ['1.0.1', 'android', undefined],
  ['1.1', 'android', undefined],
  ['beta', 'android', undefined],
  ['', 'android', undefined],
] as const)('version %s on %s offers %s', async (verName, platform, address) => {
  vi.mocked(system.getPlatform).mockReturnValue(platform)
  const update = vi.spyOn(tools, 'doUpdateApp').mockReturnValue()
  expect(offerUpdate({ verName, apkPath: 'a.apk', iosDownloadUrl: 'itms-apps://a' })).toBe(address !== undefined)
  const [question] = feedback.dialogs
  // Without an expected address both sides are undefined, which also proves that no dialog was
  // opened.
  expect(question?.content).toBe(address && `当前最新版本为${verName}，是否升级?`)
  question?.answer('confirm')
  await settled()
  expect(update.mock.calls).toEqual(address ? [[address]] : [])
})

test('without a package, the app only reloads if the server has newer files', async () => {
  const reload = vi.fn()
  vi.stubGlobal('location', { reload })
  // The page runs index-old.js. The same name in the server's reply means nothing newer, a
  // different one leads to the reload.
  vi.spyOn(document, 'querySelector').mockReturnValue({ getAttribute: () => '/assets/index-old.js' } as never)
  vi.stubGlobal('fetch', () => Promise.resolve(new Response('<script src="/assets/index-old.js">')))
  await version.startNewerFiles()
  expect(reload).not.toHaveBeenCalled()
  expect(feedback.notice.text).toBe('新版本正在发布，请稍后再试')
  vi.stubGlobal('fetch', () => Promise.resolve(new Response('<script src="/assets/index-new.js">')))
  await version.startNewerFiles()
  expect(reload).toHaveBeenCalledOnce()
})
