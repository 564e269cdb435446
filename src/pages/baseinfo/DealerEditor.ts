import { baseinfoService } from '@/services/baseinfoService'
import { BaseInfoEditor } from './BaseInfoEditor'

interface Categorized { parentid?: number | string | null, parentfullname?: string | null }

/** Edits a customer or a supplier. The service proposes their codes category by category. */
export class DealerEditor<T extends Categorized> extends BaseInfoEditor<T> {
  chooseCategory(title: string) {
    this.openCategories({ title }, this.onClassifyChange)
  }

  /** A stored customer or supplier that moves to another category gets a new code, too. */
  onClassifyChange() {
    const { parentid } = this.values
    this.hold(this.takeCode(baseinfoService.getNewCode({ data: { parentid }, bastype: this.bastype })))
  }
}
