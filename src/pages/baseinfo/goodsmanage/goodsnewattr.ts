import { BasePage } from '@/base/BasePage'
import type { ListReply } from '@/base/ListStore'
import { WholeList } from '@/base/WholeList'
import { config } from '@/core/config'
import { showToast } from '@/platform/feedback'
import type { PageQuery } from '@/platform/pages'
import { baseinfoService } from '@/services/baseinfoService'
import { firstPage } from '@/services/paging'
import { RecordSender } from '../RecordSender'
import { deleteRow } from '../deleteRow'
import { type AttributeGroup, disable, fetchGroups, groupRequest, marked, type MarkedValue } from './attributes/records'
import { ValueForm } from './attributes/ValueForm'
import type { AttributeValue } from './GoodsRecord'

const DELETING = '删除之后该记录将不可用于业务处理,确认要删除吗？'

const fetchAllValues = () => baseinfoService.BaseinfoManager<ListReply<MarkedValue>>({ method: 'getlist', data: {
  reportparam: firstPage({ pagerow: 99999 }),
  conditionparam: { showstopstatus: '2', bastype: 'deal', keywords: '', showline: true, dealtype: 1 },
} })

/** Chooses values of the first attribute for a product, one by one or in groups. Both are maintained here, too. */
export class GoodsNewAttr extends BasePage {
  tabIndex = 0
  readonly allDealList = new WholeList(fetchAllValues)
  readonly allDealGroup = new WholeList(() => fetchGroups(0, { showstopstatus: 2 }, firstPage()))
  isattreditor = false

  readonly value = new ValueForm(this, saved => this.onValueSaved(saved))
  /** The group in the sheet. Its `details` are the rows of `allDealList`: a value marked in the sheet is marked there, too. */
  currentGroup: Partial<AttributeGroup> = {}
  private sender = new RecordSender(() => void this.allDealGroup.load())

  get name(): string {
    return config.getErpCfg().Deal1Name ?? ''
  }

  get tabs(): string[] {
    return [this.name, `${this.name}组`]
  }

  override onLoad(query?: PageQuery) {
    super.onLoad(query)
    void this.allDealGroup.load()
    void this.allDealList.load()
  }

  /** Either values or groups can be handed back, so a change of the tab clears what is marked. */
  async changeTab(index: number) {
    if (index === this.tabIndex) return
    const [left, question] = index
      ? [this.allDealList, '切换属性组将清空已选属性，确定切换?'] as const
      : [this.allDealGroup, '切换属性将清空已选属性组，确定切换?'] as const
    if (marked<{ checked?: boolean }>(left.rows).length && !await this.showConfirm('确认信息', question)) return
    this.tabIndex = index
    this.mark([])
    for (const group of this.allDealGroup.rows) group.checked = false
  }

  private mark(values: { dealid?: number }[]) {
    for (const row of this.allDealList.rows) row.checked = values.some(({ dealid }) => dealid === row.dealid)
  }

  // Values

  addValue() {
    return this.value.add(this.name, { dealtype: 0 })
  }

  editValue({ fullname, code = '', barcode = '', dealid = 0, flag }: MarkedValue) {
    this.value.edit(this.name, { dealtype: 0, fullname, code, barcode, dealid, flag })
  }

  deleteValue({ dealid, fullname }: MarkedValue) {
    const request = { data: { flagtext: '否', dealid, fullname, flag: 1, sortno: 6 }, bastype: 'deal' }
    return deleteRow(this, { key: String(dealid), question: DELETING, remove: () => disable(request), reload: () => this.onValuesChanged() })
  }

  /** The product on the page below may have the value. It gets the new name at once, as nothing may be handed back later. */
  private onValueSaved(saved?: AttributeValue) {
    const before = saved && this.allDealList.rows.find(({ dealid }) => dealid === saved.dealid)
    if (before) this._request_params.onRenamed?.(before, saved)
    this.onValuesChanged()
  }

  private onValuesChanged() {
    this.isattreditor = false
    void this.allDealList.load()
  }

  // Groups

  async editGroup(group: Partial<AttributeGroup> = { fullname: '', details: [] }) {
    if (!this.allDealList.rows.length) await this.allDealList.load()
    this.mark(group.details ?? [])
    this.currentGroup = { ...group, details: this.allDealList.rows }
    this.sender.forget()
    this.control<{ show(): void }>('groupEditor')?.show()
  }

  /** "确定" has closed the sheet. If the group is not stored, the sheet opens again with what was typed. */
  async saveGroup({ id = 0, fullname = '', details = [] }: Partial<AttributeGroup>) {
    const chosen = marked<MarkedValue>(details)
    let stored = false
    if (!fullname) showToast('请输入组名！')
    else if (chosen.length < 2) showToast('属性组至少添加两个属性')
    else await this.exclusive('group', async () => {
      const { data } = await this.sender.send<{ id?: number } | undefined>(groupRequest({ id, fullname, dealtype: 0 }, chosen), !id)
      stored = true
      showToast('保存成功')
      await this.allDealGroup.load()
      for (const group of this.allDealGroup.rows) group.checked = group.id === data?.id
    })
    if (!stored) this.control<{ show(): void }>('groupEditor')?.show()
  }

  deleteGroup(group: AttributeGroup) {
    return deleteRow(this, {
      key: `group ${group.id}`,
      question: DELETING,
      remove: () => baseinfoService.setenable({ data: { ...group, flag: 1 }, bastype: 'goodsdealtemplate' }),
      reload: () => this.allDealGroup.load(),
    })
  }

  save() {
    this.finish(this.tabIndex ? { dealGroupList: marked<AttributeGroup>(this.allDealGroup.rows) } : { dealList: marked(this.allDealList.rows) })
  }
}
