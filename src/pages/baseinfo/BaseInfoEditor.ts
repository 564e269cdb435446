import type { Row } from '@/base/BasePage'
import { EditorPageBase } from '@/base/EditorPageBase'
import { ApiResult } from '@/services/ApiResult'
import type { BaseInfoRequest } from '@/services/baseinfoService'
import { RecordSender } from './RecordSender'

/** Edits one record of base information: the one that the opener names in `data`, or a new one. */
export class BaseInfoEditor<T extends object> extends EditorPageBase<T> {
  private sender = new RecordSender()

  override isExisting() {
    return Boolean(this._request_params.data)
  }

  override getParam(): BaseInfoRequest {
    const { data, nofilter } = this._request_params
    return { bastype: this.bastype, data, nofilter }
  }

  /** An answer without the record is no empty record. */
  override onAfterDataLoad({ detail }: Row) {
    if (!detail) throw new ApiResult('error')
    super.onAfterDataLoad(detail as Row)
  }

  /** Adds the record, or changes the stored one. */
  protected store(data: object = this.values, more: Partial<BaseInfoRequest> = {}) {
    return this.sender.send({ bastype: this.bastype, data, isparent: false, ...more }, this.pagetype === 'add')
  }
}

/** With this the service proposes the code of a record that has no class yet. */
export const newRecord = {
  data: { parentid: '', parentfullname: '' }, type: 'add', remoteObject: 'qx.erp.bll.bas.baseinfomanager', isparent: false, parent: null,
}
