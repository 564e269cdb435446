import { randomInt } from 'node:crypto'
import type { OpenCall } from './method'

export const isMobilePhone = (cellphone: string) => /^1[3-9]\d{9}$/.test(cellphone)

/** Shows a code that would go to a phone. Returns the token with which the client has to send the typed code. */
export function textCode({ state, say }: OpenCall, purpose: string, cellphone: string) {
  const code = String(randomInt(1_000_000)).padStart(6, '0')
  say(`短信 ${cellphone}：验证码 ${code}，10分钟内有效`)
  return state.sendCode(code, purpose, cellphone)
}
