import type { Row } from './BasePage'
import { ListPageBase } from './ListPageBase'
import type { ListQuery, ListReply } from './ListStore'

/**
 * The fields of a row that every selector uses, all of them optional. A derived page's row type adds its
 * own: `interface Store extends SelectorRow { sid: number }`.
 */
export interface SelectorRow {
  /** The row is ticked; only used with `multiple`. */
  _checked?: boolean
  /** The row is a category: a tap opens it instead of choosing it. */
  isparent?: boolean | number
  /** Id of the category to which the row belongs. */
  parentid?: number | string
}

/** A page that hands one row, or several checked ones, back to its opener. */
export class SelectorPageBase<T extends SelectorRow = Row> extends ListPageBase<T> {
  multiple = false
  primaryKey = 'id'
  /** For trees: fields of `reportparam`, each with the field of the open category that fills it. */
  queryparentKeyPairs: Record<string, string> = {}
  /** The categories opened, innermost last. */
  pathStack: T[] = []
  /** The name of a record just added, until the list is loaded. */
  private added = ''

  /** The category whose rows are listed and searched; undefined at the top of the tree. */
  get openCategory(): T | undefined {
    return this.pathStack.at(-1)
  }

  onItemClick(row: T) {
    if (this.multiple) {
      row._checked = !row._checked
    }
    else if (row.isparent) {
      this.pathStack.push(row)
      this.openLevel(source => (row as Row)[source])
    }
    else {
      this.finish(row)
    }
  }

  /** Goes up one level, or leaves the page at the top. The back key always leaves the page. */
  override onBackClick() {
    const category = this.pathStack.pop()
    if (category) this.openLevel(() => category.parentid)
    else super.onBackClick()
  }

  onComplete() {
    this.takeTypedNumber()
    this.finish(this.datasource.filter(row => row._checked))
  }

  /** Hands back an empty choice, which empties the opener's field. */
  onClearClick() {
    this.finish()
  }

  override dataHandler(reply: ListReply<T>): ListReply<T> {
    if (this.multiple) reply.datasource?.forEach(row => row._checked = false)
    return reply
  }

  /** Loads the list again, so that the operator can choose the record just added. If its rows lack the record, it is searched for. */
  protected showAdded(fullname: string) {
    this.added = fullname
    this.doQuery()
  }

  override onQueryResult(reply: ListReply<T>, sent: ListQuery) {
    super.onQueryResult(reply, sent)
    const { added } = this
    this.added = ''
    if (!added || this.datasource.some(row => (row as Row).fullname === added)) return
    this.conditionparam.searchkey = added
    this.doQuery()
  }

  private openLevel(valueOf: (source: string) => unknown) {
    for (const [field, source] of Object.entries(this.queryparentKeyPairs)) this.reportparam[field] = valueOf(source)
    this.doQuery()
  }
}
