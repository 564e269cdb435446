/*
 * Holds the entries of the app's menus as plain data: the title, the view that a tap opens, the
 * picture or glyph, and the power codes that decide who sees the entry. HomeTab passes the home
 * menu and the list of others through config.getShowMenu before it shows them.
 */
import { BillType } from '@/core/bills/BillType'

/**
 * The fields common to both kinds of entry, which differ only in what they are drawn with.
 */
interface MenuEntry {
  title: string
  /** Power codes, one of which the operator must be able to view; without any, everybody sees the entry. */
  billtype?: string
  /** The view that a tap opens. */
  pagename: string
}

/** Drawn with a glyph of the icon set. */
export interface GlyphEntry extends MenuEntry {
  icon: string
}

/** Drawn with a picture. */
interface PictureEntry extends MenuEntry {
  url: string
}

/**
 * Two codes joined by a comma show the entry to whoever has one of the rights: an operator who may
 * view returns but no sales still gets '销售'. The numbers of BillType become text, as billtype is a
 * string.
 */
export const defaultHomeMenu: readonly PictureEntry[] = [
  { title: '销售', billtype: `${BillType.Sale},${BillType.SaleReturn}`, pagename: 'saleorderdraft', url: '/static/img/home/sale.png' },
  { title: '采购', billtype: `${BillType.Purchase},${BillType.PurchaseReturn}`, pagename: 'buyorderdraft', url: '/static/img/home/buy.png' },
  { title: '收款单', billtype: String(BillType.CustomerPayment), pagename: 'paybycustomer', url: '/static/img/home/receipt.png' },
  { title: '查库存', billtype: '2530', pagename: 'stockquery', url: '/static/img/home/ware.png' },
  { title: '商品管理', billtype: '20', pagename: 'goodsmanage', url: '/static/img/home/shop.png' },
  { title: '客户管理', billtype: '42', pagename: 'customermanage', url: '/static/img/home/user.png' },
]

/**
 * '更多' has no billtype, so it is there even for an operator who may view neither receivables nor
 * payables.
 */
export const defaultOthersMenu: readonly GlyphEntry[] = [
  { title: '查应收', billtype: '2204', icon: 'chayingshou', pagename: 'customerreceivables' },
  { title: '查应付', billtype: '2231', icon: 'chayingfu', pagename: 'suppliercope' },
  { title: '更多', icon: 'gengduo', pagename: 'moremenu' },
]

/**
 * Both entries hang on the right for the kind of bill that they open, so their codes are taken
 * from BillType.
 */
export const defaultStockMenu: readonly GlyphEntry[] = [
  { title: '商品盘点', billtype: String(BillType.StockCheck), icon: 'shangpinpandian', pagename: 'stockcheck' },
  { title: '商品调拨', billtype: String(BillType.Transfer), icon: 'shangpindiaobo', pagename: 'stockallocationbill' },
]

export const defaultFundMenu: readonly GlyphEntry[] = [
  { title: '付款单', billtype: String(BillType.SupplierPayment), icon: 'fukuandan', pagename: 'payforsupplier' },
  { title: '费用单', billtype: String(BillType.Cost), icon: 'feiyongdan', pagename: 'costbill' },
  { title: '收入单', billtype: String(BillType.Income), icon: 'shourudan', pagename: 'otherincome' },
]

/**
 * Each entry depends on a single code: the right for 90 brings up '职员' but not '供应商', which needs
 * 40.
 */
export const defaultBaseInfoMenu: readonly GlyphEntry[] = [
  { title: '职员', billtype: '90', icon: 'zhiyuan', pagename: 'stuffmanage' },
  { title: '供应商', billtype: '40', icon: 'gongyingshang', pagename: 'suppliermanage' },
  { title: '仓库', billtype: '60', icon: 'cangku', pagename: 'stockmanage' },
  { title: '账户管理', billtype: '99', icon: 'zhanghuguanli', pagename: 'accountmanage' },
  { title: '商城订单', billtype: '2721', icon: 'shangchengdingdan2', pagename: 'shoporder' },
  { title: '客户销售价', billtype: '20001', icon: 'xiaoshoujiagenzong', pagename: 'salepricetrack' },
  { title: '供应商采购价', billtype: '20011', icon: 'caigoujiagenzong', pagename: 'buypricetrack' },
  { title: '单位管理', billtype: '0', icon: 'caigoujiagenzong', pagename: 'goodsnewunits' },
]
