import { baseinfoService } from '@/services/baseinfoService'
import { BaseInfoEditor } from './BaseInfoEditor'

interface Classed { parentid?: number | string | null, parentfullname?: string | null }

/** Edits a customer or a supplier. Both belong to classes, and the service proposes their codes class by class. */
export class DealerEditor<T extends Classed> extends BaseInfoEditor<T> {
  chooseClass(title: string) {
    this.openClasses({ title }, this.onClassifyChange)
  }

  /** A stored customer or supplier that moves to another class gets a new code, too. */
  onClassifyChange() {
    const { parentid } = this.values
    this.hold(this.takeCode(baseinfoService.getNewCode({ data: { parentid }, bastype: this.bastype })))
  }
}
