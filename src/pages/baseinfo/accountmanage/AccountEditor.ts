/*
 * Holds what the editors of all account kinds share; a subclass passes its entry of
 * `accountKinds`, which sets the record type, the noun and the root of the category tree. An
 * opener that passes `aid` gets the stored account loaded, any other a new one with a proposed
 * code. `save` sends whatever `toStore` returns, so a subclass adds fields there.
 */
import { baseinfoService } from '@/services/baseinfoService'
import { BaseInfoEditor } from '../BaseInfoEditor'
import type { AccountKind } from './accountKinds'

export interface AccountRecord {
  aid?: number
  code: string
  fullname?: string
  parentid: number | string | null
  parentfullname: string | null
  flag?: number
  /** Set for built-in accounts, which can't be changed. */
  issys?: number | boolean
}

/** Adds an account of one kind; changes, deletes or restores one. */
export abstract class AccountEditor<T extends AccountRecord = AccountRecord> extends BaseInfoEditor<T> {
  override primaryKey = 'aid'
  readonly categoryHint: string = ''

  constructor(readonly kind: AccountKind) {
    super()
    this.bastype = kind.bastype
    this.noun = kind.name
  }

  override get isShowSave(): boolean {
    return !this.values.issys
  }

  /**
   * The base class looks for `data` in the parameters, but the account list passes `aid`.
   */
  override isExisting() {
    return Boolean(this._request_params.aid)
  }

  override getParam() {
    return { bastype: this.bastype, data: { aid: this._request_params.aid }, nofilter: true }
  }

  override getNewCode() {
    const { bastype, kind: { root } } = this
    return this.takeCode(baseinfoService.createaccountcode({ bastype, data: { parentid: 0, parentfullname: '', root }, nofilter: true }))
  }

  chooseCategory(title = `${this.noun}分类`) {
    this.openCategories({ title, root: this.kind.root })
  }

  /** The service checks the record, and tells what is missing. */
  save() {
    return this.exclusive('save', async () => {
      if (!await this.isReady()) return
      const { data } = await this.store(this.toStore())
      this.finishWith('保存成功', { type: 'edit', data })
    }, '保存失败')
  }

  /**
   * Called within `save`, once `isReady` has let it through, so it sees the values as they are
   * then.
   */
  protected toStore(): object {
    return this.values
  }
}
