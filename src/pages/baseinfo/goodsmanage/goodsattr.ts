import { BasePage } from '@/base/BasePage'
import { WholeList } from '@/base/WholeList'
import { config } from '@/core/config'
import { showToast } from '@/platform/feedback'
import type { PageQuery } from '@/platform/pages'
import { baseinfoService } from '@/services/baseinfoService'
import { deleteRow } from '../deleteRow'
import { type AttributeGroup, type AttributeNumber, disable, fetchGroups, fetchValues, marked, type MarkedValue, sameValue } from './attributes/records'
import { ValueForm } from './attributes/ValueForm'
import type { AttributeValue } from './GoodsRecord'

/** A value with all the fields that the service expects. */
const valueRecord = {
  dealid: 0, fullname: '', dealtype: 0, code: '', barcode: '', flag: 0, flagtext: '否', profileid: 0, issys: 0, usedcount: 0,
  scm_dealid: 0, sortno: 0, createtime: '', modifytime: '', groupname: '',
}

/** One of the two attributes that products can have, with its values and groups. */
class Attribute {
  readonly groups = new WholeList(() => fetchGroups(this.dealtype, { showline: true }))
  readonly values = new WholeList<MarkedValue>(async () => {
    const reply = await fetchValues(this.dealtype, 9999)
    for (const row of reply.data.datasource ?? []) row.checked = Boolean(sameValue(this.given, row))
    return reply
  })

  /** `given` are the values that are chosen when the page opens. */
  constructor(readonly dealtype: AttributeNumber, readonly name: string, private readonly given: AttributeValue[] = []) {}

  load() {
    void this.groups.load()
    void this.values.load()
  }

  get loaded(): boolean {
    return this.groups.state === 'loaded' && this.values.state === 'loaded'
  }

  /** The marked values, and those of the marked groups. */
  get chosen(): AttributeValue[] {
    const all = [...marked(this.values.rows), ...marked(this.groups.rows).flatMap(({ details }) => details)]
    return all.filter(({ dealid }, at) => all.findIndex(value => value.dealid === dealid) === at)
  }
}

/** Chooses values of both attributes. The values and their groups are maintained here, too. */
export class GoodsAttr extends BasePage {
  override title = '商品属性'
  /** The attributes that the company uses. */
  attributes: Attribute[] = []
  tabIndex = 0
  isattreditor = false
  readonly value = new ValueForm(this, () => this.getDatas())

  override onLoad(query?: PageQuery) {
    super.onLoad(query)
    const { Deal1Enable, Deal1Name, Deal2Enable, Deal2Name } = config.getErpCfg()
    const { deal1s, deal2s } = this._request_params
    this.attributes = [
      ...Deal1Enable ? [new Attribute(0, Deal1Name ?? '', deal1s)] : [],
      ...Deal2Enable ? [new Attribute(1, Deal2Name ?? '', deal2s)] : [],
    ]
    this.getDatas()
  }

  getDatas() {
    for (const attribute of this.attributes) attribute.load()
  }

  /** The attribute whose tab is open. */
  get attribute(): Attribute | undefined {
    return this.attributes[this.tabIndex]
  }

  deleteEntry({ dealtype }: Attribute, row: MarkedValue | AttributeGroup) {
    const request = 'details' in row
      ? { data: { id: row.id, dealtype, fullname: row.fullname, flag: 1, detailnames: row.detailnames, details: row.details }, bastype: 'goodsdealtemplate' }
      : { data: { ...valueRecord, dealid: row.dealid, fullname: row.fullname, flag: 1, dealtype }, bastype: 'deal' }
    const key = 'details' in row ? `group ${row.id}` : String(row.dealid)
    return deleteRow(this, { key, question: '是否确认删除？', remove: () => disable(request), reload: () => this.getDatas() })
  }

  // Values

  addValue({ name, dealtype }: Attribute) {
    return this.value.add(name, { dealtype: String(dealtype), flag: 0 })
  }

  /** The list lacks some fields of a value, so its record is loaded first. */
  editValue({ name, dealtype }: Attribute, { dealid = 0, fullname }: MarkedValue) {
    return this.exclusive('read', async () => {
      const { data } = await baseinfoService.getInfoDetails<{ detail?: typeof valueRecord } | undefined>({
        data: { ...valueRecord, dealid, fullname, dealtype }, bastype: 'deal',
      })
      if (!data?.detail) return showToast('没找到该属性或该属性被删除！')
      const { code, barcode } = data.detail
      this.value.edit(name, { dealtype: String(dealtype), fullname: data.detail.fullname, code, barcode, dealid, flag: 0 })
    })
  }

  // Groups

  editGroup({ dealtype: type }: Attribute, data?: AttributeGroup) {
    this.openView('attrgroupeditor', { type, data })
  }

  override onPageResult(data: unknown, viewname: string) {
    super.onPageResult(data, viewname)
    if (this.host?.entry.shown) this.refresh()
  }

  override onShow() {
    super.onShow()
    this.refresh()
  }

  private refresh() {
    // All lists are loaded together: if one is out of date, all are.
    if (this.attributes[0]?.values.outdated) this.getDatas()
  }

  // Handing back the choice

  /** Values that are not loaded would be handed back as not chosen. */
  save() {
    if (!this.attributes.every(({ loaded }) => loaded)) return this.showMessage('属性还没有加载，请稍后再试')
    const [deal1s, deal2s] = ([0, 1] as const).map(dealtype => this.attributes.find(attribute => attribute.dealtype === dealtype)?.chosen ?? [])
    this.finish({ data: { deal1s, deal2s } })
  }

  /** The arrow in the title bar hands back the choice, too, once everything is loaded. */
  onArrowClick() {
    if (this.attributes.every(({ loaded }) => loaded)) this.save()
    else this.onBackClick()
  }
}
