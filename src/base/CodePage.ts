import { BasePage } from './BasePage'

const SECONDS = 60

/** A page that has a code sent to a phone, and then waits before it has another one sent. */
export class CodePage extends BasePage {
  phonenumber = ''
  secondsLeft = 0
  private cancelTick?: () => void

  /** There is a phone to send a code to. */
  get show() {
    return this.phonenumber !== ''
  }

  /** The count-down runs: no other code is sent. */
  get isGain() {
    return this.secondsLeft > 0
  }

  get idenCodemsg() {
    return this.isGain ? `${this.secondsLeft}s` : '获取验证码'
  }

  /** Goes by the clock: while the operator reads the message in another app, timers rest. */
  protected startCountDown() {
    const end = Date.now() + SECONDS * 1000
    const tick = () => {
      this.secondsLeft = Math.max(0, Math.round((end - Date.now()) / 1000))
      if (this.isGain) this.cancelTick = this.after(1000, tick)
    }
    tick()
  }

  protected endCountDown() {
    this.cancelTick?.()
    this.secondsLeft = 0
  }
}
