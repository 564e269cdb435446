import { BasePage } from './BasePage'

const SECONDS = 60

/** A page that has a verification code sent to a phone, at most once a minute. */
export class CodePage extends BasePage {
  phonenumber = ''
  secondsLeft = 0
  private cancelTick?: () => void

  /** A phone number is known to which a code can be sent. */
  get show() {
    return this.phonenumber !== ''
  }

  /** The countdown is running: no other code can be sent yet. */
  get isGain() {
    return this.secondsLeft > 0
  }

  get idenCodemsg() {
    return this.isGain ? `${this.secondsLeft}s` : '获取验证码'
  }

  /** Counts by the clock, as timers stop while the operator reads the message in another app. */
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
