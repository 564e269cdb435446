/** The operations that a post can allow for a power code. */
export const View = 15
export const Enable = 8
export const Print = 5
export const Modify = 11
export const Maintain = 12

export const operationNames: Record<number, string> = { [View]: '查看', [Enable]: '操作', [Print]: '打印', [Modify]: '修改', [Maintain]: '增删改' }

/** The power code for seeing costs and profits, on any page. */
export const COSTS = 229

interface PowerMenu {
  title: string
  entries: [code: number, title: string, operations: number[]][]
}

const bill = [View, Enable, Print]
const record = [View, Enable]
const report = [View, Print]

/** All powers that a post can have, in the menus of the pages that set them. */
export const powerMenus: PowerMenu[] = [
  { title: '销售', entries: [
    [604, '销售单', bill], [601, '发货单', bill], [602, '销售退货单', bill], [2721, '商城订单', record],
    [20001, '客户销售价', record], [22250, '销售单据', report], [2002, '销售汇总', report], [9002, '销售趋势', report],
    [2010, '销售商品排行', report], [2012, '客户分析', report], [2013, '职员分析', report],
  ] },
  { title: '采购', entries: [
    [504, '采购单', bill], [501, '收货单', bill], [502, '采购退货单', bill], [20011, '供应商采购价', record],
    [21240, '采购情况', report], [2111, '采购商品排行', report], [2112, '供应商分析', report],
  ] },
  { title: '仓库', entries: [
    [701, '调拨单', bill], [709, '盘点单', bill], [2530, '查库存', [View, Enable, Print]], [2504, '出入库汇总', report],
    [2501, '仓库余额', report],
  ] },
  { title: '资金', entries: [
    [801, '收款单', bill], [802, '付款单', bill], [903, '费用单', bill], [904, '收入单', bill],
    [2204, '查应收', report], [2231, '查应付', report], [2403, '现金银行余额', report], [2412, '资金流水', report],
    [100801, '收款分析', report], [100802, '付款分析', report], [9001, '经营分析', report],
  ] },
  { title: '基本资料', entries: [
    [20, '商品', [...record, Modify]], [42, '客户', record], [40, '供应商', record], [90, '职员', record], [60, '仓库资料', record],
    [99, '账户', record], [0, '单位', record],
  ] },
  { title: '系统', entries: [
    [224, '修改已记账单据', [Enable]], [228, '删除单据', [Enable]], [COSTS, '查看成本和毛利', [View]],
    [201, '参数设置', record],
    [10030202, '打印设置', record], [204, '系统重建', record], [222, '操作日志', report], [53, '店铺设置', [View, Maintain]],
  ] },
]

const entries = powerMenus.flatMap(menu => menu.entries)

/** The name of a power; undefined if there is no such power. */
export const powerTitle = (code: number) => entries.find(entry => entry[0] === code)?.[1]

/** The allowed operations by power code. */
export type Powers = Record<number, number[]>

/** All operations of these power codes. */
export const fullPowers = (...codes: number[]): Powers =>
  Object.fromEntries(codes.map(code => [code, entries.find(entry => entry[0] === code)![2]]))
