import { mayHaveName, noteName, Unanswered } from '@/base/Unanswered'
import { Aborted, type ApiReply, NoAnswer } from '@/services/ApiResult'
import { type BaseInfoRequest, baseinfoService } from '@/services/baseinfoService'

function nameIn({ data }: BaseInfoRequest): string {
  // Products and groups have their name in a part of the record.
  const record = data as { fullname?: string, goodsinfo?: { fullname?: string }, info?: { fullname?: string } } | undefined
  return (record?.goodsinfo ?? record?.info ?? record)?.fullname ?? ''
}

/**
 * Sends new and changed records of base information. A new one that got no answer may be stored all the same:
 * before it is sent again, the operator is asked.
 */
export class RecordSender {
  private unanswered = new Unanswered({ noun: '资料', warning: '请先到列表中核对，再次保存可能会重复新增。', again: '再次保存' })

  /** `reload` loads the rows beside the form again: after a save without an answer they may be out of date. */
  constructor(private readonly reload = () => {}) {}

  /** For a form that opens again: what happened to the record before doesn't concern the next one. */
  forget() {
    this.unanswered.noted = false
  }

  async send<T = unknown>(request: BaseInfoRequest, adding: boolean): Promise<ApiReply<T>> {
    const { bastype } = request
    const fullname = nameIn(request)
    if (!await this.unanswered.mayRepeat(adding && mayHaveName(bastype, fullname))) throw new Aborted()
    try {
      return await this.unanswered.note(adding ? noteName(bastype, fullname, baseinfoService.baseinfoAdd<T>(request)) : baseinfoService.modify<T>(request), adding)
    }
    catch (error) {
      if (error instanceof NoAnswer) this.reload()
      throw error
    }
  }
}
