/** A method throws this to refuse a call. The client shows the message to the operator. */
export class Refusal extends Error {
  constructor(message: string, readonly type = 'error', readonly data?: unknown) {
    super(message)
  }
}

/** Refuses a call without a valid session. The client then returns to its login page. */
export class LoggedOff extends Refusal {
  constructor() {
    super('用户已退出登录，请重新登录', 'logoff')
  }
}
