import { vi } from 'vitest'
import { ApiResult, type ApiReply } from './ApiResult'
import { Request } from './request'

/** An accepted reply, as the request client hands it on. */
export const reply = <T>(data: T, msg = ''): ApiReply<T> => ({ type: 'normal', reqid: '', msg, data })

/** Resolves when everything that waited for an answer has run. */
export const settled = () => new Promise<void>(done => setTimeout(done))

export interface Call {
  /** The last part of the method's name. */
  name: string
  method: string
  data: any // eslint-disable-line @typescript-eslint/no-explicit-any -- Each test knows what its page sends.
  signal?: AbortSignal
  answer(data: unknown): Promise<void>
  fail(error?: Error): Promise<void>
}

type Answer = (call: Call) => unknown

/**
 * Stands in for the service in unit tests. `answers` tells what comes back: one function for all calls, or
 * an answer for each name. An error is a refusal. A call without an answer stays open until the test ends it
 * with `answer` or `fail`. Gives all calls, the oldest first.
 */
export function fakeService(answers: Answer | Record<string, unknown> = {}): Call[] {
  const calls: Call[] = []
  const answerOf: Answer = typeof answers === 'function' ? answers as Answer : ({ name }) => answers[name]
  vi.spyOn(Request, 'post').mockImplementation((method, data, options) => new Promise((resolve, reject) => {
    const call: Call = {
      name: method.split('.').at(-1)!,
      method,
      // A copy, as the page may change its record after sending it.
      data: JSON.parse(JSON.stringify(data ?? {})),
      signal: options?.signal,
      answer: data => (resolve(reply(data) as never), settled()),
      fail: (error = new ApiResult('error')) => (reject(error), settled()),
    }
    calls.push(call)
    const answer = answerOf(call)
    if (answer instanceof Error) reject(answer)
    else if (answer !== undefined) Promise.resolve(answer).then(data => resolve(reply(data) as never), reject)
  }))
  return calls
}
