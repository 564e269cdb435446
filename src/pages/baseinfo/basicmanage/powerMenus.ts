/** As the service gives the structure of powers: menus over entries, at any depth. */
export interface PowerNode {
  menuid: number | string
  title: string
  children?: PowerNode[]
  /** What an entry offers, or what a post holds of it. */
  powertypes?: number[]
  /** The power code that an entry stands for. */
  billtype?: number
}

export interface Operation {
  powertypeid: number
  powertypename: string
  checked: boolean
}

export interface PowerEntry {
  menuid: number | string
  title: string
  billtype?: number
  powertypes: Operation[]
}

export interface PowerMenu {
  menuid: number | string
  title: string
  children: PowerEntry[]
  /** Turned by "全选". */
  checked: boolean
}

/** The operations that the client knows. */
const names = new Map([[5, '打印'], [8, '操作'], [15, '查看']])

/** The entries below a menu, however deep they lie. */
export const entriesOf = ({ children = [] }: PowerNode): PowerNode[] =>
  children.flatMap(node => node.children?.length ? entriesOf(node) : [node])

export const menuOf = (node: PowerNode): PowerMenu => ({
  menuid: node.menuid,
  title: node.title,
  checked: false,
  children: entriesOf(node).map(({ menuid, title, billtype, powertypes = [] }) => ({
    menuid,
    title,
    billtype,
    powertypes: powertypes.filter(id => names.has(id)).map(id => ({ powertypeid: id, powertypename: names.get(id)!, checked: false })),
  })),
})

export const isWhole = ({ powertypes }: PowerEntry) => powertypes.every(({ checked }) => checked)
