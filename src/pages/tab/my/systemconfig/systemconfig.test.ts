/*
 * Checks how the page for the company's switches loads and saves them, with a fake service in
 * place of the real one. The first test goes from a failed load to a successful save on the same
 * page. The second starts without stored settings and uses fake timers to follow the delayed
 * reload of the configuration.
 */
import { expect, test, vi } from 'vitest'
import { config as session } from '@/core/config'
import { feedback } from '@/platform/feedback'
import { ApiResult } from '@/services/ApiResult'
import { fakeService, settled } from '@/services/fakeService'
import { SystemConfig } from './systemconfig'

test('switches that failed to load are not saved; once loaded, all of them are saved as they stand', async () => {
  const answers: Record<string, unknown> = { getconfigdatasource: new ApiResult('error') }
  const calls = fakeService(answers)
  const page = new SystemConfig()
  page.onLoad()
  await settled()
  expect(page.record).toBe('failed')
  await page.onSave()
  // The one call is the failed load; `onSave` has added none.
  expect(calls).toHaveLength(1)
  expect(feedback.notice.text).toBe('获取详情失败，请检查网络重新打开')

  // Only the exact text "true" means on, so "True" loads as off, as do names that are absent.
  // `deal1enable` loads as on, and the tap below turns it off.
  const detail = { deal1enable: 'true', deal1name: '颜色', enablesalecutrate: 'True', support_price_trace: 'true' }
  Object.assign(answers, { getconfigdatasource: { detail }, saveconfigdatasource: {} })
  await page.reloadRecord()
  page.onReady()
  page.clickDealenable('deal1enable')
  expect(page.dataChanged).toBe(true)
  await page.onSave()
  expect(page.dataChanged).toBe(false)
  expect(calls.find(({ name }) => name === 'saveconfigdatasource')!.data).toEqual({
    _companyinfo: {},
    detail: {
      deal1enable: false, deal1name: '颜色', enable_receiveanddelivery_by_enterprice: false, enablesalecutrate: false,
      enablemuiltaaccountpayrec: false, support_buy_price_trace: false, support_price_trace: true,
    },
  })
})

test('without stored settings all switches are off; a second after saving, the app reloads the configuration', async () => {
  vi.useFakeTimers()
  const calls = fakeService({ getconfigdatasource: { detail: null }, saveconfigdatasource: {} })
  const page = new SystemConfig()
  page.onLoad()
  await vi.waitFor(() => expect(page.record).toBe('there'))
  expect(page.config).toMatchObject({ deal1enable: false, deal1name: '' })

  const reads = vi.spyOn(session, 'getErpCfg')
  await page.onSave()
  // The page is closed before the second is over. The reload must happen all the same, at 900 +
  // 100 ms.
  page.onUnload()
  await vi.advanceTimersByTimeAsync(900)
  expect(reads).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(100)
  expect(reads).toHaveBeenCalledExactlyOnceWith(true)
  expect(calls).toHaveLength(2)
})
