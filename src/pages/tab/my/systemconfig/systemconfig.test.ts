import { expect, test, vi } from 'vitest'
import { config as session } from '@/core/config'
import { feedback } from '@/platform/feedback'
import { ApiResult } from '@/services/ApiResult'
import request from '@/services/request'
import { SystemConfig } from './systemconfig'

test('functions that never came are not switched off by a save; loaded, they go back as they stand', async () => {
  const post = vi.spyOn(request, 'post').mockRejectedValueOnce(new ApiResult('error'))
  const page = new SystemConfig()
  page.onLoad()
  await vi.waitFor(() => expect(page.record).toBe('failed'))
  await page.onSave()
  expect(post).toHaveBeenCalledOnce()
  expect(feedback.notice.text).toBe('获取详情失败，请检查网络重新打开')

  const detail = { deal1enable: 'true', deal1name: '颜色', enablesalecutrate: 'True', support_price_trace: 'true' }
  post.mockResolvedValue({ type: 'normal', reqid: '', msg: '', data: { detail } as never })
  await page.reloadRecord()
  page.onReady()
  page.clickDealenable('deal1enable')
  expect(page.dataChanged).toBe(true)
  await page.onSave()
  expect(page.dataChanged).toBe(false)
  expect(post.mock.calls.find(([method]) => method.endsWith('saveconfigdatasource'))![1]).toEqual({
    _companyinfo: {},
    detail: {
      deal1enable: false, deal1name: '颜色', enable_receiveanddelivery_by_enterprice: false, enablesalecutrate: false,
      enablemuiltaaccountpayrec: false, support_buy_price_trace: false, support_price_trace: true,
    },
  })
})

test('a company without stored settings has all functions off; what is saved holds in the app a second later', async () => {
  vi.useFakeTimers()
  const post = vi.spyOn(request, 'post').mockResolvedValue({ type: 'normal', reqid: '', msg: '', data: { detail: null } as never })
  const page = new SystemConfig()
  page.onLoad()
  await vi.waitFor(() => expect(page.record).toBe('there'))
  expect(page.config).toMatchObject({ deal1enable: false, deal1name: '' })

  const reads = vi.spyOn(session, 'getErpCfg')
  await page.onSave()
  page.onUnload()
  await vi.advanceTimersByTimeAsync(900)
  expect(reads).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(100)
  expect(reads).toHaveBeenCalledExactlyOnceWith(true)
  expect(post).toHaveBeenCalledTimes(2)
})
