import { expect, test, vi } from 'vitest'
import { config } from '@/core/config'
import { PageParamStore } from '@/core/PageParamStore'
import { baseinfoService } from '@/services/baseinfoService'
import { CustomerLevelEditor } from './customerleveleditor'

const reply = <T>(data: T) => ({ type: 'normal' as const, reqid: '', msg: '', data })

test('a rule stored without its sign is written without one', () => {
  vi.spyOn(config, 'getErpCfg').mockReturnValue({ EnableTradePrice: 1, ViewTradePrice: 1 })
  const page = new CustomerLevelEditor()
  page.onAfterDataLoad({ detail: { fullname: '老客户', salepricetype: 2, opflag: null, discount: 1 } })
  expect(page.liveRule).toBe('客户级别【老客户】=批发价1')
})

test('a level whose price is gone takes the first one offered; its factor has two places at most', async () => {
  vi.spyOn(config, 'getErpCfg').mockReturnValue({ EnableTradePrice: 1, ViewTradePrice: 0, EnableRetailPrice: 1, ViewRetailPrice: true, EnableDefaultPrice2: 1, ViewDefaultPrice2: 1, DefaultPrice2Name: '会员价' })
  vi.spyOn(baseinfoService, 'getInfoDetails').mockResolvedValue(reply({
    detail: { dealertypeid: 3, fullname: '老客户', salepricetype: 2, opflag: '*', discount: 0.9, exp: '', usedcount: 7 },
  }))
  const modify = vi.spyOn(baseinfoService, 'modify').mockResolvedValue(reply({}))
  const page = new CustomerLevelEditor()
  vi.spyOn(page, 'finish').mockReturnValue()
  page.onLoad({ __param_id__: String(PageParamStore.setPageParam({ type: 'modify', data: { dealertypeid: 3 } })) })
  await vi.waitFor(() => expect(page.record).toBe('there'))
  expect(page.kinds.map(({ code, fullname }) => code + fullname)).toEqual(['1零售价', '6会员价'])

  for (const discount of ['', '0.855', '123456789', 'abc', '-1']) {
    page.values.discount = discount
    await page.save()
  }
  expect(modify).not.toHaveBeenCalled()
  page.values.discount = '0.85'
  expect(page.liveRule).toBe('客户级别【老客户】=零售价*0.85')
  await page.save()
  expect(modify.mock.lastCall![0]).toMatchObject({
    bastype: 'customertype', data: { dealertypeid: 3, salepricetype: '1', discount: '0.85', usedcount: 0, exp: '客户级别【老客户】= 零售价*0.85' },
  })
})
