import { figures } from './billService'
import { Request } from './request'

type Row = Record<string, unknown>

export interface ListQuery { reportparam?: object, conditionparam?: object }
export interface Rows<T> { datasource?: T[] }

const GOODS = 'qx.erp.bll.bas.goods.'

export const goodsService = {
  getSelectorGoodsList: <T = Row>(query: ListQuery) => Request.post<Rows<T>>(`${GOODS}searchgoodswithfullinfo`, query, figures),
  /** The product categories as one tree. */
  getGoodsTree: <T = Row>(data: object = {}) => Request.post<T>(`${GOODS}getgoodstree`, data),
  /** The product tags, each with its bit. */
  getCanuseDataList: <T = Row>(data: object = {}) => Request.post<Rows<T>>('qx.erp.bll.bas.basgoodstags.getcanusedatalist', data),
  getBaseUnit: <T = Row>(data: object = {}) => Request.post<T[]>('qx.erp.bll.bas.baseinfomanager.getbasunit', data),
  /** The values of the first or second product attribute (`dealtype` 1 or 2). */
  getGoodsDealValuesDatasource: <T = Row>(query: ListQuery = {}) =>
    Request.post<Rows<T>>('qx.erp.bll.bas.goodsprice.getgoodsdealvaluesdatasource', query),
  SearchGoodsByBarcodes: <T = Row>(data: { barcodes: string, billtype?: number }) =>
    Request.post<T[] | undefined>('QX.ERP.BLL.Bas.Goods.SearchGoodsByBarcodes', data, figures),
  getAllUnitList: <T = Row>(query: ListQuery) => Request.post<Rows<T>>('qx.erp.bll.bas.unit.search', query),
  setDefaultUnit: (data: { uid: number }) => Request.store('qx.erp.bll.bas.unit.setdefaultunit', data),
  /** What a public register knows of a barcode, to start a new product with. */
  getOneByBarcode: <T = Row>(data: { barcode: string }) => Request.post<T>(`${GOODS}GetOneByBarCode`, data),
}
