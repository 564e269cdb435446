import { markRaw } from 'vue'
import type { Row } from '@/base/BasePage'
import { EditorPageBase } from '@/base/EditorPageBase'
import { Unanswered } from '@/base/Unanswered'
import { Aborted, type ApiReply, ApiResult } from '@/services/ApiResult'
import { type BaseInfoRequest, baseinfoService } from '@/services/baseinfoService'

/** Edits one record of base information: the one that the opener names in `data`, or a new one. */
export class BaseInfoEditor<T extends object> extends EditorPageBase<T> {
  private unanswered = markRaw(new Unanswered({ noun: '资料', warning: '请先到列表中核对，再次保存可能会重复新增。', again: '再次保存' }))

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
  protected async store(data: object = this.values, more: Partial<BaseInfoRequest> = {}) {
    if (!await this.unanswered.mayRepeat()) throw new Aborted()
    const request = { bastype: this.bastype, data, isparent: false, ...more }
    const adding = this.pagetype === 'add'
    return this.unanswered.note<ApiReply>(adding ? baseinfoService.baseinfoAdd(request) : baseinfoService.modify(request), adding)
  }
}

/** With this the service proposes the code of a record that has no class yet. */
export const newRecord = {
  data: { parentid: '', parentfullname: '' }, type: 'add', remoteObject: 'qx.erp.bll.bas.baseinfomanager', isparent: false, parent: null,
}
