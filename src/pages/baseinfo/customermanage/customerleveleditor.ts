import type { Row } from '@/base/BasePage'
import { config } from '@/core/config'
import { partOf } from '@/services/readReply'
import { BaseInfoEditor } from '../BaseInfoEditor'
import { priceKinds } from './priceKinds'

/** Customers of a level pay one of a product's prices (`salepricetype`) times a factor (`discount`). */
const newLevel = () => ({
  dealertypeid: 0, fullname: '', salepricetype: '' as number | string, opflag: '*', discount: 1 as number | string, exp: '',
  dtypefullname: '', op_remove: '', op_modify: '', parent: '', lastflag: '', modifytime: '', keywords: '', memo: '',
  changeCount: 0, profileid: 0, issys: 0, usedcount: 0, mixscore: 0, isValid: false,
})

export class CustomerLevelEditor extends BaseInfoEditor<ReturnType<typeof newLevel>> {
  override bastype = 'customertype'
  override noun = '客户级别'
  override values = newLevel()
  readonly operators = ['*']
  /** The picker with the prices is open. */
  choosingPrice = false

  /** Levels are deleted in the list of levels. */
  override get isShowDel() {
    return false
  }

  get kinds() {
    return priceKinds(config.getErpCfg()).filter(({ offered }) => offered)
  }

  /** The level's price. One that is no longer offered is replaced by the first one offered, if there is any. */
  get kind() {
    const chosen = ({ code }: { code: string }) => code === String(this.values.salepricetype)
    return this.kinds.find(chosen) ?? this.kinds[0] ?? priceKinds(config.getErpCfg()).find(chosen)
  }

  private get rule() {
    // `join` leaves out what is missing; a template would write "null".
    return [this.kind?.fullname, this.values.opflag, this.values.discount].join('')
  }

  get liveRule() {
    return `客户级别【${this.values.fullname ?? ''}】=${this.rule}`
  }

  /** Only these fields go back as they were stored. The service works out the others anew. */
  override onAfterDataLoad(data: Row) {
    super.onAfterDataLoad(data)
    const { dealertypeid, fullname, salepricetype, opflag, discount, exp } = this.values
    this.values = partOf(data.detail, { ...newLevel(), dealertypeid, fullname, salepricetype, opflag, discount, exp })
  }

  save() {
    const { values, kind } = this
    const wrong = !values.fullname
      ? '客户级别不能为空！'
      : /^\d{1,8}(\.\d{1,2})?$/.test(String(values.discount))
        ? ''
        : '价格输入错误，应输入整数部分不超过8位，小数部分不超过2位的有效价格'
    values.isValid = Boolean(wrong)
    if (wrong) return this.showMessage(wrong)
    return this.exclusive('save', async () => {
      if (kind) Object.assign(values, { salepricetype: kind.code, exp: `客户级别【${values.fullname}】= ${this.rule}` })
      await this.store()
      this.finishWith('保存成功')
    }, '保存失败')
  }
}
