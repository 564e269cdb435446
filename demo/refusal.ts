/** What a method throws to refuse a call: the client shows the message to the operator. */
export class Refusal extends Error {
  constructor(message: string, readonly type = 'error', readonly data?: unknown) {
    super(message)
  }
}

/** The session is gone: the client returns to its login page. */
export class LoggedOff extends Refusal {
  constructor() {
    super('用户已退出登录，请重新登录', 'logoff')
  }
}
