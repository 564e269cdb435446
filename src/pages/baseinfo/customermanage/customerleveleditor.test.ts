/*
 * Checks how a customer level's price rule is shown, validated and stored. The first two tests
 * hand a reply straight to the editor; the third opens the page on a fake service and follows it
 * from loading through refused factors to the stored record. The configuration is mocked where the
 * offered prices matter, since the editor asks for it whenever it works out the price.
 */
import { expect, test, vi } from 'vitest'
import { config } from '@/core/config'
import { openedPage } from '@/core/openedPage'
import { fakeService, settled } from '@/services/fakeService'
import { asReceived, readReply } from '@/services/readReply'
import { CustomerLevelEditor } from './customerleveleditor'

test('the rule of a level that was stored without an operator shows none', () => {
  vi.spyOn(config, 'getErpCfg').mockReturnValue({ EnableTradePrice: 1, ViewTradePrice: 1 })
  const page = new CustomerLevelEditor()
  // The null operator adds nothing to the rule, so the price name and the factor stand side by
  // side.
  page.onAfterDataLoad({ detail: { fullname: '老客户', salepricetype: 2, opflag: null, discount: 1 } })
  expect(page.liveRule).toBe('客户级别【老客户】=批发价1')
})

test('a factor that nobody changed goes back as it came', () => {
  const reply = { detail: { dealertypeid: 3, fullname: '老客户', salepricetype: '2', discount: '0.90' } }
  readReply(reply)
  const page = new CustomerLevelEditor()
  page.onAfterDataLoad(reply)
  expect(page.values.discount).toBe(0.9)
  // The asReceived replacer brings back the text '0.90', which plain JSON would write as 0.9.
  expect(JSON.parse(JSON.stringify(page.values, asReceived))).toMatchObject({ discount: '0.90' })
})

test('a level whose price is no longer offered takes the first one offered; its factor has two places at most', async () => {
  vi.spyOn(config, 'getErpCfg').mockReturnValue({ EnableTradePrice: 1, ViewTradePrice: 0, EnableRetailPrice: 1, ViewRetailPrice: true, EnableDefaultPrice2: 1, ViewDefaultPrice2: 1, DefaultPrice2Name: '会员价' })
  const calls = fakeService({
    getone: { detail: { dealertypeid: 3, fullname: '老客户', salepricetype: 2, opflag: '*', discount: 0.9, exp: '', usedcount: 7 } },
    modify: {},
  })
  const page = openedPage(CustomerLevelEditor, { data: { dealertypeid: 3 } })
  vi.spyOn(page, 'finish').mockReturnValue()
  await settled()
  // The stored price, 2, is not among those offered, so the editor falls back to the first one
  // here, 1.
  expect(page.kinds.map(({ code, fullname }) => code + fullname)).toEqual(['1零售价', '6会员价'])

  // In turn: empty, three decimal places, nine digits before the point, no number, and a sign. The
  // pattern refuses them all before a request is made, which leaves the loading as the one call.
  for (const discount of ['', '0.855', '123456789', 'abc', '-1']) {
    page.values.discount = discount
    await page.save()
  }
  expect(calls).toHaveLength(1)
  page.values.discount = '0.85'
  expect(page.liveRule).toBe('客户级别【老客户】=零售价*0.85')
  await page.save()
  // The loaded usedcount of 7 goes back as 0, because loading keeps a few chosen fields and resets
  // the others to those of a new level.
  expect(calls[1]).toMatchObject({ name: 'modify', data: {
    bastype: 'customertype', data: { dealertypeid: 3, salepricetype: '1', discount: '0.85', usedcount: 0, exp: '客户级别【老客户】= 零售价*0.85' },
  } })
})
