import { baseinfoService } from '@/services/baseinfoService'
import { BaseInfoEditor } from './BaseInfoEditor'

interface Classed { parentid?: number | string | null, parentfullname?: string | null }

/** Customers and suppliers lie in classes, and their codes begin like that of their class. */
export class DealerEditor<T extends Classed> extends BaseInfoEditor<T> {
  chooseClass(title: string) {
    this.openClasses({ title }, this.onClassifyChange)
  }

  /** Stored dealers get a new code too. */
  onClassifyChange() {
    const { parentid } = this.values
    this.hold(this.takeCode(baseinfoService.getNewCode({ data: { parentid }, bastype: this.bastype })))
  }
}
