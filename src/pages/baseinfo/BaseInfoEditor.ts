import type { Row } from '@/base/BasePage'
import { EditorPageBase } from '@/base/EditorPageBase'
import { ApiResult } from '@/services/ApiResult'
import type { BaseInfoRequest } from '@/services/baseinfoService'
import { RecordSender } from './RecordSender'

/** Edits one record of base information: the one that the opener names in `data`, or a new one. */
export class BaseInfoEditor<T extends object> extends EditorPageBase<T> {
  /** Sent with the calls, where the service expects it for this kind of record. */
  protected readonly nofilter?: boolean
  private sender = new RecordSender()

  override isExisting() {
    return Boolean(this._request_params.data)
  }

  override getParam(): BaseInfoRequest {
    const { bastype, nofilter, _request_params: { data } } = this
    return { bastype, data, nofilter }
  }

  /** An answer without `detail` is a failure. Taken as an empty record, it could be saved over the stored one. */
  override onAfterDataLoad({ detail }: Row) {
    if (!detail) throw new ApiResult('error')
    super.onAfterDataLoad(detail as Row)
  }

  /** Adds the record, or changes the stored one. */
  protected store(data: object = this.values) {
    const { bastype, nofilter } = this
    return this.sender.send({ bastype, data, isparent: false, nofilter }, this.pagetype === 'add')
  }
}

/** Sent to have the service propose a code for a new record that has no category yet. */
export const newRecord = {
  data: { parentid: '', parentfullname: '' }, type: 'add', remoteObject: 'qx.erp.bll.bas.baseinfomanager', isparent: false, parent: null,
}
