import { hideLoading, showLoading } from '@/platform/feedback'
import { Aborted, ApiResult, isApiResult } from '@/services/ApiResult'
import { goodsService } from '@/services/goodsService'
import { tools } from '@/store/tools'

/**
 * Finds the goods of scanned codes. Codes may come faster than the service answers: each is asked for
 * at once, and the answers are given in the order of scanning.
 */
export class ScanLookups {
  private last: Promise<unknown> = Promise.resolve()
  private waiting = 0
  private ended = false

  /** An empty list where nothing matches. */
  async find<T>(request: { barcodes: string, billtype?: number }): Promise<T[]> {
    const call = goodsService.SearchGoodsByBarcodes<T>(request)
    const turn = this.last = Promise.allSettled([this.last, call])
    this.waiting++
    showLoading()
    try {
      await turn
      if (this.ended) throw new Aborted()
      const { data } = await call
      tools.playMusic(data?.length ? 'scan_success' : 'scan_fail')
      return data ?? []
    }
    catch (error) {
      if (!this.ended) tools.playMusic('scan_fail')
      if (this.ended || !isApiResult(error) || error.type === 'logoff') throw error
      // Whoever scans on must know which one is missing.
      throw new ApiResult(error.type, `商品 ${request.barcodes} 查询失败：${error.msg || '网络错误'}`)
    }
    finally {
      this.waiting--
      if (!this.waiting && !this.ended) hideLoading()
    }
  }

  /** Whoever asked has left: what still comes is nobody's, and the indicator is free for others. */
  end() {
    this.ended = true
    if (this.waiting) hideLoading()
  }
}
