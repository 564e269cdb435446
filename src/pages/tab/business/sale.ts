/*
 * Lists sales and sales returns, with status tabs that preset conditions for the query. A tab with
 * conditions writes them into `conditionparam` and runs the query, while tab 0 goes through
 * `onFilterClear`. Tabs are known by their `index`, not by their place in the bar: 2 stands before
 * 1.
 */
import type { Row } from '@/base/BasePage'
import { reportedTypes } from '@/core/bills/reportedTypes'
import { BusinessList } from '../../report/BusinessList'
import { saleChoices, saleConditions } from '../../report/saledetail/saleConditions'

const all = { cid: '-1', sid: '-1', sinoutid: '-1' }

/** The conditions that each status tab sets. The first tab, "全部", resets the drawer instead. */
const statusTabs: Record<number, Row> = {
  1: { ifsettled: -1, postedstatus: 0 },
  2: { postedstatus: -1, ifsettled: 0 },
}

/** Sales and sales returns. */
export class SaleList extends BusinessList {
  override title = '销售明细'
  override pageId = 'sale_history'
  override readonly powercode = 22250
  readonly billtypes = reportedTypes.sales
  override summary: Row = { qty: 0, taxedmoney: 0, billarap: 0 }
  dataTabIndex = 0
  override filter: Row = this.getDefaultFilter()
  override conditionparam: Row = { ...saleConditions, sid: '-1', sinoutid: '-1' }

  get dataTabs() {
    const tabs = [{ index: 0, text: '全部' }, { index: 2, text: '待结算' }]
    return this.enableDelivery ? [...tabs, { index: 1, text: '待发货' }] : tabs
  }

  clickDataTab(index: number) {
    this.dataTabIndex = index
    if (index === 0) return this.onFilterClear()
    // Each entry sets both keys, so going from tab 1 to 2 turns `postedstatus` from 0 back to -1.
    Object.assign(this.conditionparam, statusTabs[index])
    this.doQuery()
  }

  protected override forgetDelivery() {
    super.forgetDelivery()
    // Tab 1 is offered only while `enableDelivery` holds, so it must not stay chosen.
    if (this.dataTabIndex === 1) this.dataTabIndex = 0
  }

  override getDefaultFilter(): Row {
    // A fresh copy, so that changes to one filter don't reach `all`.
    return { ...all }
  }

  override getDefaultConditionParam(): Row {
    return { ...saleChoices, ...all }
  }

  chooseCustomer() {
    this.openSelector('customer', { billType: false }, undefined, this.conditionparam, { did: 'did', dfullname: 'fullname', dnode: 'tnode' })
  }
}
