/*
 * Edits the group of attribute values that the page's parameters hand over, or starts an empty one
 * if they hold none. `onLoad` takes over the group's name and requests the attribute's first
 * values, which `take` turns into rows with a `checked` mark. `save` reads the name and the marks
 * back from the same fields and sends them.
 */
import type { ListReply } from '@/base/ListStore'
import { RecordPageBase } from '@/base/RecordPageBase'
import { showToast } from '@/platform/feedback'
import type { PageQuery } from '@/platform/pages'
import { firstPage } from '@/services/paging'
import { RecordSender } from '../RecordSender'
import { type AttributeGroup, type AttributeNumber, fetchValues, groupRequest, type MarkedValue } from './attributes/records'

/** How many values of the attribute are loaded. */
const OFFERED = 20

/** Adds a group of an attribute's values, or changes one. */
export class AttrGroupEditor extends RecordPageBase {
  override title = '属性组编辑'
  groupname = ''
  attrdatas: MarkedValue[] = []
  private sender = new RecordSender()

  private get group(): AttributeGroup | undefined {
    return this._request_params.data
  }

  /**
   * Whatever isn't 1, even a missing type, counts as the first attribute.
   */
  private get attribute(): AttributeNumber {
    return Number(this._request_params.type) === 1 ? 1 : 0
  }

  protected override get input() {
    return [this.groupname, this.attrdatas]
  }

  override onLoad(query?: PageQuery) {
    super.onLoad(query)
    this.groupname = this.group?.fullname ?? ''
    void this.loadRecord(() => fetchValues(this.attribute, OFFERED, firstPage()), this.take)
  }

  /** The values of the group are offered even if they are not among the loaded ones. */
  private take({ datasource = [] }: ListReply<MarkedValue>) {
    const held = this.group?.details ?? []
    // Values are matched by `dealid`: with 1 and 2 loaded and 2 and 30 held, row 1 is unmarked, 2
    // is marked, and 30 is appended marked.
    const isIn = (values: MarkedValue[]) => ({ dealid }: MarkedValue) => values.some(value => value.dealid === dealid)
    this.attrdatas = [
      ...datasource.map(value => ({ ...value, checked: isIn(held)(value) })),
      ...held.filter(value => !isIn(datasource)(value)).map(value => ({ ...value, checked: true })),
    ]
  }

  save() {
    return this.exclusive('save', async () => {
      const { groupname: fullname, attribute: dealtype } = this
      const chosen = this.attrdatas.filter(({ checked }) => checked)
      if (!fullname) return showToast('请输入组名！')
      if (chosen.length < 2) return showToast('请选择至少两个以上属性！')
      // A new group goes out with id 0.
      await this.sender.send(groupRequest({ id: this.group?.id ?? 0, fullname, dealtype }, chosen), !this.group)
      this.finishWith('保存成功')
    })
  }
}
