/*
 * Breaks sales down by product, brand, customer and staff member. Each plan holds the conditions
 * of its query, the figures of a row and the way to its bills; `Analysis` turns the plans into
 * tabs and runs the searches. Conditions are built up in layers: `common` for all four plans,
 * `lines` on top of it for products and brands. The plans are templates: each tab works on a copy,
 * and clearing the drawer copies them again.
 */
import { reportedTypes } from '@/core/bills/reportedTypes'
import { filled } from '@/core/utils'
import { Analysis, type Breakdown, type CategoryChoice, picked } from './Analysis'

const customerCategory: CategoryChoice = {
  label: '客户类别', bastype: 'customer', shown: 'dfullname', mapping: { did: 'parentid', dnode: 'parenttnode', dfullname: 'parentfullname' },
}
const filterFields = 'sid sfullname billtypes cid cfullname'

const figures: Breakdown['figures'] = [['笔数：', 'number'], ['数量：', 'qty'], ['金额：', 'totalmoney'], ['毛利：', 'profit']]

/**
 * `sid` and `cid` are left to the plans, as their start values differ: `cid` is "-1" as a staff
 * filter, but empty in the staff breakdown, where it is the id of a row.
 */
const common = {
  ...filled('begindate enddate cfullname sfullname gfullname gid gnode cnode brandname dealsfullname deal1id deal2id keywords', ''),
  ifsettled: '-1', billtypes: '-1', ifred: false, pagetype: 'erp',
}

const lines = {
  ...common, ...filled('dfullname dfullname1 snode did did1 dnode brandid', ''),
  ...filled('fromsys isgift sid cid ispromotion', '-1'), ...filled('onlyshowreturn brand supplier', '0'),
  showtree: false, showline: false, billtype: '2010',
}

const byGoods: Breakdown = {
  text: '按商品',
  hint: '请输入商品名称/货号',
  conditions: {
    ...lines, ...filled('comestoreaddress gnames dnode1 brandfullname pickUpAddress pnode parid', ''), pageid: 'sale_sta_gid',
  },
  id: 'gid',
  name: 'gfullname',
  figures,
  categories: [{
    label: '商品类别', bastype: 'goods', shown: 'gnames',
    mapping: { pnode: 'parenttnode', gnode: 'parenttnode', gnames: 'parentfullname', parid: 'parentid' },
  }, customerCategory],
  stores: 'sid',
  handlers: true,
  // `gid` comes from the row, but `gnode` from the question, so it holds the chosen category.
  details: (row, asked) => ({ type: 'goods', ...picked(row, 'gid gfullname'), ...picked(asked, `gnode did dnode dfullname ${filterFields}`) }),
}

const byBrand: Breakdown = {
  text: '按品牌',
  hint: '请输入品牌名称',
  conditions: { ...lines, pageid: 'sale_brand_gid' },
  id: 'brandid',
  name: 'brandfullname',
  figures,
  categories: [customerCategory],
  stores: 'sid',
  handlers: true,
  details: (row, asked) => ({ type: 'goods', ...picked(row, 'brandid'), ...picked(asked, `did dnode dfullname ${filterFields}`) }),
}

/** The parent id that the service expects in queries for customers, whatever the company. */
const parid = 652570

/**
 * The customer's own id replaces a chosen customer category when the bills are opened, since `did`
 * is picked from the row. The mapping is spread into a new object because the first two plans
 * share `customerCategory` and must not get `pnode`.
 */
const byCustomer: Breakdown = {
  text: '按客户',
  hint: '请输入客户名称/默认联系人姓名/电话',
  paging: { parid, searchtype: 'listandcount' },
  conditions: {
    ...common, ...filled('dfullname did dnode rfullname rnode conde', ''), ...filled('fromsys sid cid', '-1'),
    ...filled('onlyshowreturn level_type customer', '0'),
    showtree: false, showline: true, onlyshowmember: false, iscustomer: 1, pnode: '00000', root: '00001', parid,
    billtype: '2012', pageid: 'sale_sta_did',
  },
  id: 'did',
  name: 'dfullname',
  figures,
  categories: [{ ...customerCategory, mapping: { ...customerCategory.mapping, pnode: 'parenttnode' } }],
  stores: 'sid',
  handlers: true,
  details: (row, asked) => ({ type: 'bill', ...picked(row, 'did dnode dfullname'), ...picked(asked, filterFields) }),
}

const byStaff: Breakdown = {
  text: '按职员业绩',
  hint: '请输入职员名称',
  conditions: {
    ...common, ...filled('cid bfullname bid sinoutnode bnode', ''), isgift: '-1', sinoutid: '-1', pnode: '00000', root: '00000',
    billtype: '2013', pageid: 'sale_sta_cid',
  },
  id: 'cid',
  name: 'cfullname',
  figures: [['笔数：', 'number'], ['数量：', 'qty'], ['金额：', 'salediscountmoney'], ['回款：', 'yjtotal']],
  stores: 'sinoutid',
  details: row => ({ type: 'bill', ...picked(row, 'cid') }),
}

export class DataSaleAnalyze extends Analysis {
  override title = '销售分析'
  override readonly billtypes = reportedTypes.sales
  override readonly details = 'saledetail'

  constructor() {
    super([byGoods, byBrand, byCustomer, byStaff])
  }

  /** A search doesn't move on to another tab, where other things are searched for. */
  override tabClick(index: number) {
    // This has to come before the inherited method, which may search at once and would send the
    // old keywords to the new tab.
    this.keywords = ''
    super.tabClick(index)
  }
}
