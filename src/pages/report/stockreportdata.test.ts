/*
 * Opens the stock page from different cards and checks which rows it keeps. The fake service
 * returns more rows than a card stands for, so the narrowing has to happen in the page. What tells
 * the cards apart is the colour's id together with its name, and the size.
 */
import { expect, test, vi } from 'vitest'
import { openedPage } from '@/core/openedPage'
import { fakeService, settled } from '@/services/fakeService'
import { StockReportData } from './stockreportdata'

test('opened for stock without a colour, the page shows that alone, and none of it under a colour', async () => {
  const stock = (deal1id: number, d1fullname: string) => ({ soutid: 1, gid: 7, deal1id, d1fullname, deal2id: 0, realqty: 1 })
  const rows = [stock(3, '红'), stock(0, '未分颜色')]
  fakeService({ getdatalist: { rowcount: 2, datasource: rows } })
  // Both cards get the same two rows, and each must leave just its own.
  for (const card of rows) {
    const page = openedPage(StockReportData, card)
    await settled()
    expect(page.datasource).toMatchObject([{ d1fullname: card.d1fullname }])
  }
})

test('opened for a product that the list shows as one, the page shows the stock of all its colours', async () => {
  const rows = ['红', '蓝'].map((d1fullname, at) => ({ soutid: 1, gid: 7, deal1id: at + 1, d1fullname, realqty: 1 }))
  fakeService({ getdatalist: { rowcount: 2, datasource: rows } })
  // Here deal1id is 0 as well, but the name is empty instead of '未分颜色', so the card stands for all
  // colours.
  const page = openedPage(StockReportData, { gid: 7, gfullname: '雨衣', d1fullname: '', deal1id: 0, realqty: 2 })
  await settled()
  expect(page.datasource).toHaveLength(2)
})

test('opened for one size, the page shows the stock of that size alone in each store', async () => {
  // Both sizes lie in the same store. If the 90 pieces of the other size slipped in, the total
  // would be 94 instead of 4.
  const stock = (deal2id: number, realqty: number) => ({ sfullname: '总仓', soutid: 1, gid: 7, deal1id: 3, deal2id, realqty, costmoney: realqty })
  fakeService({ getdatalist: { rowcount: 2, datasource: [stock(5, 4), stock(6, 90)] } })
  const card = { gid: 7, gfullname: '雨衣', d1fullname: '红', d2fullname: 'L', deal1id: 3, deal2id: 5, realqty: 4 }
  const page = openedPage(StockReportData, card)
  await settled()
  expect(page.datasource).toMatchObject([{ deal2id: 5 }])
  expect(page.good.fullname).toBe('雨衣 - 红 - L')
  expect(page.total.realqty).toBe(4)
  // Replaced so that no page opens and the parameters can be read.
  const openView = vi.spyOn(page, 'openView').mockReturnValue()
  page.adjust(page.datasource[0]!)
  // The rows carry no names of colour or size, so these have to come from the card.
  expect(openView).toHaveBeenCalledWith('stockadjust', expect.objectContaining({ d1fullname: '红', d2fullname: 'L', deal2id: 5, realqty: 4 }))
})
