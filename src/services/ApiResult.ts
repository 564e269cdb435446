/** An accepted reply, with the payload of its method. */
export interface ApiReply<T = unknown> {
  type: 'normal'
  reqid: string
  msg: string
  data: T
}

/**
 * Why a call failed. `type` is "error", "logoff" (the session has ended), "abort" (the caller no longer waits) or
 * the name that the server gives its refusal. `msg` is the server's text, or empty.
 */
export class ApiResult<T = unknown> extends Error {
  override name = 'ApiResult'

  constructor(
    readonly type: string,
    readonly msg = '',
    readonly data?: T,
    readonly reqid = '',
    /** The operator knows already, or need not know. */
    readonly shown = false,
  ) {
    super(msg)
  }
}

export function isApiResult(value: unknown): value is ApiResult {
  return value instanceof ApiResult
}

/** Whether a call ended without anything to tell the operator: nobody waits for it any more, or the session is gone. */
export const isSilent = ({ type }: ApiResult) => type === 'abort' || type === 'logoff'

/** The caller no longer waits for the answer. */
export class Aborted extends ApiResult {
  constructor() {
    super('abort', '', undefined, '', true)
  }
}

/** The service gave no answer that could be read: what was sent may have been done all the same. */
export class NoAnswer extends ApiResult {
  constructor(msg?: string, shown?: boolean) {
    super('error', msg, undefined, '', shown)
  }
}
