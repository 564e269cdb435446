import { sysConfigService } from '@/services/sysConfigService'

/** A section of a board, as the grid of the layout editor shows it. */
export interface DashboardSection {
  label: string
  icon: string
  isShow: number
  /** The index of the section's card on the board. */
  type: number
  SortNumber: number
}

export interface DashboardBoard {
  name: string
  type: number
  list: DashboardSection[]
}

const board = (name: string, type: number, ...sections: [label: string, icon: string][]): DashboardBoard =>
  ({ name, type, list: sections.map(([label, icon], at) => ({ label, icon, isShow: 1, type: at, SortNumber: at })) })

/** The usual boards. A board is known by its place in the list, not by its name. */
export const dataDefaultMenu: readonly DashboardBoard[] = [
  board('销售分析看板', 0,
    ['销售汇总', 'xiaoshouhuizong'], ['销售趋势', 'xiaoshouqushi'], ['商品排行', 'shangpinpaihang'],
    ['客户分析', 'kehufenxi'], ['职员分析', 'zhiyuanfenxi']),
  board('资金分析看板', 1,
    ['收付款分析', 'shoufukuanfenxi'], ['资金余额', 'zijinyue2'], ['查应收', 'chayingshou'],
    ['查应付', 'chayingfu'], ['经营利润', 'jingyinglirun']),
  board('采购分析看板', 2,
    ['采购情况', 'shoufukuanfenxi'], ['商品排行', 'shangpinpaihang'], ['供应商分析', 'gongyingshangfenxi']),
  board('仓库分析看板', 3,
    ['出入库汇总', 'churukuhuizong'], ['仓库余额', 'cangku']),
]

const key = { type: '30', billtype: '0' }

const isBoard = (value: unknown): value is DashboardBoard => Array.isArray((value as DashboardBoard | null)?.list)

/** Reads the four boards from a stored text; gives none where it holds something else. */
function readLayout(cfg: string): DashboardBoard[] | undefined {
  try {
    const boards: unknown = JSON.parse(cfg)
    return Array.isArray(boards) && boards.length >= dataDefaultMenu.length && boards.every(isBoard) ? boards : undefined
  }
  catch {
    return undefined
  }
}

/** Stores the operator's boards. True if the service says that it has them. */
export async function saveLayout(boards: readonly DashboardBoard[]): Promise<boolean> {
  const { data } = await sysConfigService.saveOpConfig({ ...key, cfg: JSON.stringify(boards) })
  return data?.msg === 'ok'
}

const storedLayout = async () => (await sysConfigService.getOpConfig(key)).data?.cfg

/** Loads the operator's boards. For an operator without any, the usual ones are stored first. */
export async function loadLayout(): Promise<DashboardBoard[]> {
  let cfg = await storedLayout()
  if (!cfg && await saveLayout(dataDefaultMenu).catch(() => false)) cfg = await storedLayout()
  return (cfg && readLayout(cfg)) || structuredClone([...dataDefaultMenu])
}
