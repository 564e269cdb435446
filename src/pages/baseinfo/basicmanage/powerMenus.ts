/** A node in the service's tree of powers: menus at any depth, with entries as the leaves. */
export interface PowerNode {
  menuid: number | string
  title: string
  children?: PowerNode[]
  /** The operations that an entry has or, in the answer about a post, those that the post may do. */
  powertypes?: number[]
  /** The code of the entry's power. */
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
  /** "全选" has ticked everything: its next tap unticks everything. */
  checked: boolean
}

/** The operations that can be ticked here. The service knows more. */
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
