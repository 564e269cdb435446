import { BasePage } from '@/base/BasePage'
import type { PageQuery } from '@/platform/pages'
import { baseinfoService } from '@/services/baseinfoService'
import { RecordSender } from '../baseinfo/RecordSender'

export interface ClassTreeNode {
  nodeid: number | string
  parentid: number | string
  fullname: string
  tnode: string
  children?: ClassTreeNode[]
  /** Checked; only used when several categories can be chosen. */
  status?: boolean
}

/** The result for the opener: one category, or the checked ones joined with ",". */
interface ClassChoice {
  parentid: number | string
  parentfullname: string
  parenttnode: string
  /** The tree with its checks. The opener passes it in the next time, and the same categories are checked again. */
  allinData?: ClassTreeNode[]
}

const CRUMBS = 3

/** Picks one or several categories of products, customers or suppliers from their tree, level by level. */
export class DealerClassfiySelector extends BasePage {
  bastype = ''
  root?: string
  /** Whether a missing category can be added here. */
  billType = true
  /** Several categories can be chosen. */
  filtertype = false

  /** The root of the tree as the only element; empty until it is loaded. */
  data: ClassTreeNode[] = []
  state: 'loading' | 'loaded' | 'failed' = 'loading'
  /** Id of the category that the opener's record has. It is chosen as soon as the tree is loaded. */
  private present?: ClassTreeNode['nodeid']
  /** Ids of the categories entered, outermost first. */
  private path: ClassTreeNode['nodeid'][] = []
  radioNodeid: ClassTreeNode['nodeid'] = 0

  addShow = false
  unitvalues = { unitname: '', numbering: '' }
  private sender = new RecordSender(() => void this.initData())

  override onLoad(query?: PageQuery) {
    super.onLoad(query)
    const { title = '', bastype, root, billType = true, filtertype = false, allinData = [], present } = this._request_params
    Object.assign(this, { title, bastype, root, billType, filtertype, present })
    if (filtertype && allinData.length) {
      // A copy: checks that are not confirmed never reach the opener.
      this.data = JSON.parse(JSON.stringify(allinData)) as ClassTreeNode[]
      this.state = 'loaded'
    }
    else {
      void this.initData()
    }
  }

  /** Loads the tree. The open level and the checked categories stay as they are. */
  async initData() {
    const checked = new Set(nodesOf(this.data).filter(({ status }) => status).map(({ nodeid }) => nodeid))
    this.state = 'loading'
    try {
      const { data } = await this.latest('tree', baseinfoService.getbaseinfotree<ClassTreeNode | undefined>({ bastype: this.bastype, root: this.root }))
      this.data = data ? [data] : []
      for (const node of nodesOf(this.data)) node.status = checked.has(node.nodeid)
      this.choosePresent()
      this.state = 'loaded'
    }
    catch (error) {
      this.state = 'failed'
      this.showFailure(error)
    }
  }

  private choosePresent() {
    const above = this.present ? pathTo(this.present, this.data) : undefined
    this.present = undefined
    if (!above) return
    this.radioNodeid = above.pop()!
    this.path = above
  }

  // Browsing

  /** The categories entered, outermost first. */
  get entered(): ClassTreeNode[] {
    let level = this.data
    const nodes: ClassTreeNode[] = []
    for (const id of this.path) {
      const node = level.find(({ nodeid }) => nodeid === id)
      if (!node) break
      nodes.push(node)
      level = node.children ?? []
    }
    return nodes
  }

  /** The categories of the open level. */
  get childenData(): ClassTreeNode[] {
    const above = this.entered.at(-1)
    return above ? above.children ?? [] : this.data
  }

  get levelArr(): ClassTreeNode[] {
    return this.entered.slice(-CRUMBS)
  }

  toNextLevel({ nodeid }: ClassTreeNode) {
    this.path.push(nodeid)
  }

  /** Goes back to the level that lists the tapped category. */
  toCertainLevel({ nodeid }: ClassTreeNode) {
    this.path = this.path.slice(0, this.path.indexOf(nodeid))
  }

  // Choosing

  isChosen({ nodeid, status }: ClassTreeNode): boolean {
    return this.filtertype ? Boolean(status) : nodeid === this.radioNodeid
  }

  /** A second tap on a chosen category unchecks it. */
  choose(node: ClassTreeNode) {
    if (this.filtertype) node.status = !node.status
    else this.radioNodeid = this.isChosen(node) ? 0 : node.nodeid
  }

  save() {
    const chosen = nodesOf(this.data).filter(node => this.isChosen(node))
    if (!this.filtertype) {
      const { nodeid = '', fullname = '', tnode = '' } = chosen[0] ?? {}
      return this.finish({ parentid: nodeid, parentfullname: fullname, parenttnode: tnode } satisfies ClassChoice)
    }
    const joined = (field: 'nodeid' | 'fullname' | 'tnode') => chosen.map(node => node[field]).join(',')
    this.finish({
      parentid: joined('nodeid'), parentfullname: joined('fullname'), parenttnode: joined('tnode'), allinData: this.data,
    } satisfies ClassChoice)
  }

  // Adding a category to the open level

  add() {
    return this.exclusive('code', async () => {
      const { data } = await baseinfoService.getNewCode({
        data: { parentid: '', parentfullname: '' },
        bastype: this.bastype,
        isparent: true,
        type: 'add',
        remoteObject: 'qx.erp.bll.bas.baseinfomanager',
        parent: null,
      })
      this.unitvalues = { unitname: '', numbering: data?.code ?? '' }
      this.sender.forget()
      this.addShow = true
    })
  }

  async onsureunit() {
    const { unitname: fullname, numbering: code } = this.unitvalues
    if (!fullname) return this.showMessage('名称不能为空!')
    if (!code) return this.showMessage('编号不能为空!')
    await this.exclusive('add', async () => {
      const { data } = await this.sender.send<{ gid?: ClassTreeNode['nodeid'], tnode?: string } | undefined>({
        data: {
          fullname, code, parentid: this.entered.at(-1)?.nodeid, preparentid: 0, parentnode: '', sfullname: '', default_sid: '',
          editortype: '', bid: '', did: '', gid: '', sid: '', rid: '', aid: '',
        },
        bastype: this.bastype,
        isparent: true,
      }, true)
      this.addShow = false
      await this.initData()
      const added = nodesOf(this.data).find(({ nodeid, tnode }) => nodeid === data?.gid || tnode === data?.tnode)
      if (added && !this.filtertype) this.radioNodeid = added.nodeid
    }, '添加分类失败')
  }
}

/** Ids of the categories from the root down to the wanted one, which comes last. */
function pathTo(id: ClassTreeNode['nodeid'], nodes: ClassTreeNode[] = []): ClassTreeNode['nodeid'][] | undefined {
  for (const { nodeid, children } of nodes) {
    const below = String(nodeid) === String(id) ? [] : pathTo(id, children)
    if (below) return [nodeid, ...below]
  }
}

/** The given categories and all below them, each before those below it. */
function nodesOf(nodes: ClassTreeNode[] = []): ClassTreeNode[] {
  return nodes.flatMap(node => [node, ...nodesOf(node.children)])
}
