/*
 * Breaks purchases down by product and by supplier, and leads from a row to the bills behind it.
 * Two plans hold the conditions, figures and categories; `Analysis` makes a tab of each and does
 * the searching. When a row is opened, its plan's `details` joins the id of that row with the
 * filters its query was sent with.
 */
import { reportedTypes } from '@/core/bills/reportedTypes'
import { filled } from '@/core/utils'
import { Analysis, type Breakdown, picked } from './Analysis'

const filterFields = 'sid sfullname billtypes cid cfullname'

const figures: Breakdown['figures'] = [['笔数:', 'number'], ['金额:', 'totalmoney'], ['数量:', 'qty']]

const common = {
  ...filled('begindate enddate did dnode dfullname cfullname sfullname gid gnode gfullname brandname dealsfullname deal1id deal2id keywords', ''),
  ...filled('parid pnode gnames', ''), ...filled('cid sid billtypes', '-1'), onlyshowreturn: '0', showtree: '0', pagetype: 'erp',
}

const byGoods: Breakdown = {
  text: '按商品',
  hint: '请输入商品名称/品牌/货号',
  paging: { pagerow: 15 },
  conditions: {
    ...common, ...filled('dfullname1 did1 dnode1 bid bfullname brandid', ''), isgift: '-1', showline: false, supplier: '0',
    billtype: '2111', pageid: 'buy_sta_gid',
  },
  id: 'gid',
  name: 'gfullname',
  figures,
  categories: [{
    label: '商品分类', bastype: 'goods', shown: 'gnames',
    mapping: { pnode: 'parenttnode', gnode: 'parenttnode', gnames: 'parentfullname', parid: 'parentid' },
  }, {
    label: '供应商分类', bastype: 'supplier', shown: 'dfullname',
    mapping: { did1: 'parentid', dnode1: 'parenttnode', dfullname: 'parentfullname' },
  }],
  stores: 'sid',
  handlers: true,
  // The supplier category sits in `did1` and `dnode1` here, so it is renamed for the page of
  // bills. A row with gid 5, asked for with did1 8, opens with gid 5 and did 8.
  details: (row, asked) => ({
    type: 1, ...picked(row, 'gid gnode gfullname'), ...picked(asked, `dfullname ${filterFields}`), did: asked.did1, dnode: asked.dnode1,
  }),
}

const bySupplier: Breakdown = {
  text: '按供应商',
  hint: '请输入供应商名称/联系人姓名/电话',
  paging: { pagerow: 16 },
  conditions: { ...common, soutfullname: '', ...filled('usedeal1 usedeal2 usedeal3', 0), billtype: '2112', pageid: 'buy_sta_did' },
  id: 'did',
  name: 'dfullname',
  figures,
  categories: [{
    label: '供应商分类', bastype: 'supplier', shown: 'gnames',
    mapping: { pnode: 'parenttnode', dnode: 'parenttnode', gnames: 'parentfullname', parid: 'parentid' },
  }, {
    label: '商品分类', bastype: 'goods', shown: 'gfullname',
    mapping: { gid: 'parentid', gnode: 'parenttnode', gfullname: 'parentfullname' },
  }],
  stores: 'sid',
  handlers: true,
  // Here the supplier comes from the row and the product category from the question.
  details: (row, asked) => ({ type: 2, ...picked(row, 'did dnode dfullname'), ...picked(asked, `gid gnode gfullname ${filterFields}`) }),
}

export class DataBuyAnalyze extends Analysis {
  override title = '采购分析'
  override readonly billtypes = reportedTypes.purchases
  override readonly details = 'buyreporthistory'
  /** What the search bar says until a tab is tapped. */
  private firstHint = '商品编码或商品名称'

  constructor() {
    // The order counts: an opener that passes `type` 1 starts on the suppliers.
    super([byGoods, bySupplier])
  }

  /**
   * Opening on a tab through `type` doesn't call `tabClick`, so the first hint shows there as
   * well.
   */
  override get placeholder(): string {
    return this.firstHint || super.placeholder
  }

  override tabClick(index: number) {
    this.firstHint = ''
    super.tabClick(index)
  }
}
