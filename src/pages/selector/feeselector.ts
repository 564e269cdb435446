/*
 * Lets the operator edit the extra fees of a sale and says who bears them. `onLoad` copies the
 * opener's lines and normalizes its parameters, and the handlers then edit these copies and set
 * `changed` when something really differs. Choosing a fee type takes two steps: `onChoosingFee`
 * remembers the line and opens the picker, and `onChoosedFee` writes the answer into that line.
 * `onComplete` drops unfinished lines, checks the account and hands the result back.
 */
import { BasePage, type Row } from '@/base/BasePage'
import type { PageQuery } from '@/platform/pages'

/** One extra fee of a sale. Other fields that the bill keeps in it are handed back unchanged. */
interface ExtraFeeLine extends Row {
  /** The fee type's id. */
  aid?: number
  fullname: string
  money: number | null
}

export interface FeeSelectorResult {
  /** "0": the seller bears the fees and pays them from `accountInfo`; "1": the buyer bears them. */
  paytype: string
  feelist: ExtraFeeLine[]
  changed: boolean
  accountInfo: { aid: number, afullname: string }
}

interface AccountPicker { show(flag: string, aid: unknown): void }
interface AccountRow { aid?: unknown, fullname?: string }

const payTypes = [
  { title: '卖家承担', value: '0' },
  { title: '买家承担', value: '1' },
] as const

const noAccount = () => ({ aid: 0, afullname: '' })
const newLine = (): ExtraFeeLine => ({ fullname: '', money: 0 })

/** Edits copies of a sale's extra fees: the bill changes only when it gets the result. */
export class FeeSelector extends BasePage {
  override title = '费用'
  readonly payTypes = payTypes
  feelist: ExtraFeeLine[] = []
  paytype = '0'
  accountInfo = noAccount()
  readonly = false
  changed = false
  /** The line whose fee type is being chosen. */
  private editing?: ExtraFeeLine

  override onLoad(query?: PageQuery) {
    super.onLoad(query)
    const { feelist, paytype, aid, afullname, readonly } = this._request_params
    // With no fees there is still one blank line to fill in; `onComplete` drops it if it stays
    // blank.
    const lines: ExtraFeeLine[] = feelist?.length ? feelist : [newLine()]
    // Saved lines may carry the fee type's name as `afullname`, while the page works with
    // `fullname`. The spread keeps all other fields for the bill.
    this.feelist = lines.map(line => ({ ...line, fullname: line.fullname || line.afullname || '' }))
    // The number 0 becomes "0", and a missing or empty value also falls back to "0".
    this.paytype = String(paytype ?? '') || '0'
    this.accountInfo = { aid: aid || 0, afullname: afullname || '' }
    this.readonly = Boolean(readonly)
  }

  addFee() {
    this.feelist.push(newLine())
  }

  onChoosingFee(line: ExtraFeeLine) {
    // The picker's answer holds only the fee type, so the line must be remembered before the
    // picker opens.
    this.editing = line
    this.control<AccountPicker>('fee')?.show('fee', line.aid ?? 0)
  }

  onChoosedFee({ aid, fullname }: AccountRow) {
    if (!this.editing || aid === this.editing.aid) return
    Object.assign(this.editing, { aid, fullname })
    this.changed = true
  }

  onInputRowMoney(line: ExtraFeeLine) {
    this.openKeyboard({ label: '费用', about: line.fullname, type: 'money', notNull: false }, line, 'money', this.onRowFeeChanged)
  }

  onRowFeeChanged(value: number | null, old: unknown, line: Row) {
    line.money = value ?? 0
    // An empty old amount counts as 0, so clearing a blank line is no change, while 50 to 80 is
    // one.
    if (line.money !== (old || 0)) this.changed = true
  }

  onPayTypeChange(paytype: string) {
    this.paytype = paytype
    this.changed = true
  }

  onChoosingAccount() {
    this.control<AccountPicker>('account')?.show('aid', this.accountInfo.aid)
  }

  onAccountChanged({ aid, fullname = '' }: AccountRow) {
    if (aid === this.accountInfo.aid) return
    this.accountInfo = { aid: Number(aid), afullname: fullname }
    this.changed = true
  }

  onSwipeActionClick(index: number) {
    this.feelist.splice(index, 1)
    this.changed = true
  }

  onComplete() {
    const { paytype, changed, accountInfo } = this
    // A line counts only with both a fee type and an amount other than 0.
    const feelist = this.feelist.filter(line => line.fullname && line.money)
    const buyerPays = paytype === '1'
    // An account is needed only if the seller pays at least one complete fee on a bill that can be
    // edited.
    if (!this.readonly && feelist.length && !buyerPays && !accountInfo.aid) return this.showMessage('请选择付款账户')
    this.finish({ paytype, feelist, changed, accountInfo: buyerPays ? noAccount() : accountInfo } satisfies FeeSelectorResult)
  }
}
