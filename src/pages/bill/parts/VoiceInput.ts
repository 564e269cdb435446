import { markRaw } from 'vue'
import type { GoodsSearchRow } from '@/core/bills/GoodsSearchRow'
import { hideLoading, showLoading } from '@/platform/feedback'
import { listen } from '@/platform/speech'
import { tools } from '@/device/tools'
import { FillBillWithVoice } from '../FillBillWithVoice'

interface Bill {
  readonly takesGoods: boolean
  hold(work: Promise<unknown>): void
  latest<T>(name: string, call: Promise<T>): Promise<T>
  onListInsert(rows: GoodsSearchRow[]): unknown
  showFailure(error: unknown): void
}

/** Adds products that the operator names aloud, with quantity and unit. */
export class VoiceInput {
  /** Set while the app listens. Aborting it stops the microphone. */
  hearing?: AbortController

  constructor(private readonly bill: Bill) {}

  /** Starts to listen, or stops if the app is listening already. */
  async onSpeak() {
    if (this.hearing) return this.end()
    this.hearing = markRaw(new AbortController())
    const text = await listen({ punctuation: true, signal: this.hearing.signal })
    this.hearing = undefined
    if (text && this.bill.takesGoods) this.bill.hold(this.add(text))
  }

  end() {
    this.hearing?.abort()
  }

  private async add(text: string) {
    showLoading('查询商品...')
    try {
      this.bill.onListInsert(await this.bill.latest('spoken', FillBillWithVoice.FillListWithVoice(text)))
      tools.playMusic('bill_speak_success')
    }
    catch (error) {
      tools.playMusic('bill_speak_unknow')
      this.bill.showFailure(error)
      throw error
    }
    finally {
      hideLoading()
    }
  }
}
