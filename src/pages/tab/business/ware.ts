/*
 * Lists stock movements as `MovementList` does, under the power `MOVEMENTS`.
 */
import { MovementList } from '../../report/MovementList'
import { MOVEMENTS } from '../../report/stockMovements'

export class WareList extends MovementList {
  override readonly powercode = MOVEMENTS
}
