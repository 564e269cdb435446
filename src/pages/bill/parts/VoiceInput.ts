import { markRaw } from 'vue'
import type { GoodsSearchRow } from '@/core/bills/GoodsSearchRow'
import { hideLoading, showLoading } from '@/platform/feedback'
import { listen } from '@/platform/speech'
import { tools } from '@/store/tools'
import { FillBillWithVoice } from '../FillBillWithVoice'

interface Bill {
  readonly takesGoods: boolean
  hold(work: Promise<unknown>): void
  latest<T>(name: string, call: Promise<T>): Promise<T>
  onListInsert(rows: GoodsSearchRow[]): unknown
  showFailure(error: unknown): void
}

/** Goods that the operator says, with their quantity and unit. */
export class VoiceInput {
  /** Runs while the operator is listened to. */
  hearing?: AbortController

  constructor(private readonly bill: Bill) {}

  /** A second call ends the first. */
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
