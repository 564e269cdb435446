import { randomInt } from 'node:crypto'
import type { OpenCall } from './method'

export const isMobilePhone = (cellphone: string) => /^1[3-9]\d{9}$/.test(cellphone)

/** Sends a code to a phone: here, to the console of whoever runs the demo. Returns what proves it was sent. */
export function textCode({ state, say }: OpenCall, purpose: string, cellphone: string) {
  const code = String(randomInt(1_000_000)).padStart(6, '0')
  say(`短信 ${cellphone}：验证码 ${code}，10分钟内有效`)
  return state.sendCode(code, purpose, cellphone)
}
