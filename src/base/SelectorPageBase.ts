import type { Row } from './BasePage'
import { ListPageBase } from './ListPageBase'
import type { ListQuery, ListReply } from './ListStore'

/**
 * What the selector itself reads and writes in a row, all of it optional: a derived page's row type adds its
 * own fields, `interface Store extends SelectorRow { sid: number }`.
 */
export interface SelectorRow {
  /** With `multiple`: the row is among the chosen ones. */
  _checked?: boolean
  /** A folder: it is opened, never handed back. */
  isparent?: boolean | number
  /** The level that holds the row. */
  parentid?: number | string
}

/** A page that hands one row, or several checked ones, back to its opener. */
export class SelectorPageBase<T extends SelectorRow = Row> extends ListPageBase<T> {
  multiple = false
  primaryKey = 'id'
  /** For trees: fields of the paging record, each with the field of the folder that fills it. */
  queryparentKeyPairs: Record<string, string> = {}
  /** The folders opened, innermost last. */
  pathStack: T[] = []
  /** The name of a record just added, until the list has come. */
  private added = ''

  /** The folder whose rows are listed and searched; none at the top. */
  get openFolder(): T | undefined {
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

  /** Climbs one level before it leaves. The back key leaves at once. */
  override onBackClick() {
    const folder = this.pathStack.pop()
    if (folder) this.openLevel(() => folder.parentid)
    else super.onBackClick()
  }

  onComplete() {
    this.takeTypedNumber()
    this.finish(this.datasource.filter(row => row._checked))
  }

  /** An empty result empties what the opener had. */
  onClearClick() {
    this.finish()
  }

  override dataHandler(reply: ListReply<T>): ListReply<T> {
    if (this.multiple) reply.datasource?.forEach(row => row._checked = false)
    return reply
  }

  /** Whoever has just added a record wants to choose it: where the rows don't show it, it is searched for. */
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
