import { Unanswered } from '@/base/Unanswered'
import { Aborted, type ApiReply } from '@/services/ApiResult'
import { type BaseInfoRequest, baseinfoService } from '@/services/baseinfoService'

/** Adds and changes records of base information. A new one that got no answer is not sent again without a word. */
export class RecordSender {
  private unanswered = new Unanswered({ noun: '资料', warning: '请先到列表中核对，再次保存可能会重复新增。', again: '再次保存' })

  async send<T = unknown>(request: BaseInfoRequest, adding: boolean): Promise<ApiReply<T>> {
    if (!await this.unanswered.mayRepeat()) throw new Aborted()
    return this.unanswered.note(adding ? baseinfoService.baseinfoAdd<T>(request) : baseinfoService.modify<T>(request), adding)
  }
}
