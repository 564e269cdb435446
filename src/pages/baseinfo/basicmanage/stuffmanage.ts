import type { Row } from '@/base/BasePage'
import type { ListReply } from '@/base/ListStore'
import { WholeList } from '@/base/WholeList'
import { baseinfoService } from '@/services/baseinfoService'
import { firstPage } from '@/services/paging'
import { BaseInfoList } from '../BaseInfoList'
import { deleteRow } from '../deleteRow'

interface StaffRow {
  cid: number
  cfullname: string
  /** The id of the login; 0 or empty for staff without one. */
  opid: number
  flag: number
  type: string
  rolename: string
  tel: string
  /** 1: the super administrator. */
  su: number
}

export interface Post {
  roleid: number
  fullname: string
  /** 1: built in. */
  issys: number
  easycode: string
}

const postQuery = {
  conditionparam: { showtree: true, showstop: false, pnode: '00000', root: '00000', bastype: 'role', keywords: '', showline: false },
  reportparam: firstPage(),
}

/** The company's staff, and on a second tab the posts that give them their powers. */
export class StuffManage extends BaseInfoList<StaffRow> {
  readonly noun = '职员'
  override target = 'qx.erp.bll.bas.clerk.getlist'
  readonly tabs = ['职员资料', '岗位权限']
  current = 0
  posts = new WholeList(() => baseinfoService.getList<ListReply<Post> | undefined>('qx.erp.bll.bas.role.getlist', postQuery))

  /** The second tab shows the posts instead of the staff. */
  override get aside(): boolean {
    return this.current === 1
  }

  /** A change of the tab clears the search, but keeps the filter. */
  changeTab(index: number) {
    this.current = index
    this.conditionparam.keywords = ''
    if (this.aside) void this.posts.load()
    else this.doQuery()
  }

  // Staff

  add() {
    this.openView('stuffeditor')
  }

  onItemClick(data: StaffRow) {
    this.openView('stuffeditor', { data })
  }

  deleteStaff(row: StaffRow) {
    if (row.su) return this.showMessage('超级管理员不允许删除！')
    return deleteRow(this, {
      key: row.cid,
      question: '是否删除该职员？',
      remove: async () => (await baseinfoService.setenable({ data: { ...row, flag: 1 }, bastype: 'clerk' })).data,
      reload: () => this.reload(),
      done: '删除职员成功！',
    })
  }

  override getDefaultConditionParam(): Row {
    return { showstopstatus: '2', bastype: 'clerk', keywords: '', roles: '', showline: true }
  }

  /** Unlike in other lists, the drawer stays open for another choice. */
  override onFilterClear() {
    this.conditionparam.showstopstatus = '2'
  }

  // Posts

  /** The post of the system administrators may always do everything. */
  canSetPowers({ issys, easycode }: Post): boolean {
    return !(issys && easycode === 'xtgly')
  }

  openPost({ issys }: Post) {
    if (!issys) this.showMessage('岗位资料请在电脑端修改')
  }

  openPowers(data: Post) {
    this.openView('accessCommon', { data })
  }

  deletePost(row: Post) {
    if (row.issys) return this.showMessage('系统内置岗位权限不允许删除！')
    return deleteRow(this, {
      key: `post ${row.roleid}`,
      question: '请确认,删除后不可恢复！',
      remove: async () => (await baseinfoService.baseRemove({ data: { ...row, flag: 1 }, bastype: 'role' })).data,
      reload: () => this.posts.load(),
      done: '删除岗位成功！',
    })
  }
}
