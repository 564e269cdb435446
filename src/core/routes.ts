/** View names by folder. A page's view name is its file name, so no two pages may share one. */
const folders: Record<string, string> = {
  '/pages/user': 'login register license',
  '/pages/tab/index': 'moremenu',
  '/pages/tab/my': 'rebuild',
  '/pages/tab/my/about': 'about',
  '/pages/tab/my/info': 'info bindphone editpwd',
  '/pages/tab/my/message': 'message messagelist msgset',
  '/pages/tab/my/print': 'printCommon print printdevice remoteprint printPreview',
  '/pages/tab/my/print/printset': 'boxprint bluetoothset bluecommon',
  '/pages/tab/my/shop': 'shopset shoporder',
  '/pages/tab/my/systemconfig': 'systemconfig systemlogs logscreen',
  '/pages/bill': 'billrelations',
  '/pages/bill/sale': 'saleorderdraft salebill salereturns',
  '/pages/bill/buy': 'buyorderdraft buybill buyreturns',
  '/pages/bill/deliverygoods': 'deliverygoods',
  '/pages/bill/funds': 'paybycustomer payforsupplier costbill otherincome paybycustomerhistory payforsupplierhistory otherincomehistory costbillhistory fundsindex',
  '/pages/bill/stock': 'stockcheck stockallocationbill stockallocationhistory stockcheckhistory',
  '/pages/baseinfo/goodsmanage': 'goodsmanage goodseditor goodsattr goodsnewattr attrgroupeditor unitgroupeditor goodsnewunits qtybeginperiod goodspricemag fieldset',
  '/pages/baseinfo/customermanage': 'customermanage customereditor customerlevel customerleveleditor contactoreditor',
  // The post editor has an entry but no page: opening it opens nothing.
  '/pages/baseinfo/basicmanage': 'suppliermanage suppliereditor stuffmanage stuffeditor stockmanage stockeditor posteditor accessCommon authorityCommon',
  '/pages/baseinfo/accountmanage': 'accountmanage bankaccountlist editaccount editfee editincome',
  '/pages/selector': 'customerselector supplierselector storeselector roleselector unarapsettleselector clerkselector goodsbrandselector accountselector customerlevelselector feeselector dealerclassfiyselector goodsselector stockcheckgoodsselector scangoodsselector bankaccountselector',
  '/pages/tab/data': 'dataconf table',
  '/pages/report': 'stockreportdata stockquery saleranking fundbalance buypricetrack salepricetrack stockalarmset stockslarmquery customerranking',
  '/pages/report/stockadjust': 'stockadjust',
  '/pages/report/salereporthistory': 'saleorderhistory salebillhistory salereturnshistory salereporthistory',
  '/pages/report/buyreporthistory': 'buyorderdrafthistory buyreturnshistory buybillhistory buyreporthistory',
  '/pages/report/saledetail': 'saledetail',
  '/pages/report/salegoodsdetail': 'salegoodsdetail',
  '/pages/report/currentaccount': 'suppliercope customerreceivables currentaccount customerreceivablescheck suppliercopecheck paymentcheck receiptcheck',
  '/pages/report/fundbalancedetail': 'fundbalancedetail',
  '/pages/report/fundschecked': 'fundschecked',
  '/pages/report/paybycustomerreport': 'paybycustomerreport',
  '/pages/report/payforsupplierreport': 'payforsupplierreport',
  '/pages/report/datastatistics': 'datasalestatistics datapaybuystatistics datapaybuyhistory datasaleanalyze databuystatistics datainoutstatistics datainouthistory datainoutdetail databuyanalyze dataoperatestatistics dataexpenseshistory dataoperatehistory datasalesummarystatistics',
}

/** The one place where a view name becomes the path of its page. */
export const RouteTable: ReadonlyMap<string, string> = new Map(
  Object.entries(folders).flatMap(([folder, names]) => names.split(' ').map(name => [name, `${folder}/${name}`] as const)),
)
