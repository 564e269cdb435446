import { GoodsBillBase } from './GoodsBillBase'

/**
 * A delivery or a goods receipt. It was made from an order: its goods and their prices stay, and no
 * line may hold more than the order has open.
 */
export abstract class DeliveryBillBase extends GoodsBillBase {
  protected abstract readonly openField: 'canpostedoutqty' | 'canpostedinqty'
  protected abstract readonly doing: '发货' | '收货'

  /** The quantity just typed was refused. */
  private refused = false

  override reCalcByMqty(value: number | null, old: number) {
    const open = this.editItemCopy[this.openField]
    if (open === undefined || Number(value) <= open || value === old) return super.reCalcByMqty(value, old)
    this.editItemCopy.mqty = old
    this.showMessage(`本次${this.doing}数量不能超过待${this.doing}数量,待${this.doing}数量为:${open}`)
    this.refused = true
    this.after(0, () => this.refused = false)
  }

  /** The tap that took such a quantity accepts nothing: what would be kept is not what was typed. */
  override onListItemEditOk() {
    if (!this.refused) super.onListItemEditOk()
  }

  override onAfterSave() {
    this.finish({ reload: true })
  }
}
