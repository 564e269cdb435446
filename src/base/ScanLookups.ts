import { hideLoading, showLoading } from '@/platform/feedback'
import { Aborted, ApiResult, isApiResult } from '@/services/ApiResult'
import { goodsService } from '@/services/goodsService'
import { tools } from '@/device/tools'

/**
 * Finds the products of scanned barcodes. Codes may come faster than the service answers: each is sent at
 * once, and the products are returned in the order of scanning.
 */
export class ScanLookups {
  private last: Promise<unknown> = Promise.resolve()
  private waiting = 0
  private ended = false

  /** Returns an empty list if no product has the barcode. */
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
      // The operator may have scanned more products since: the message names the barcode that failed.
      throw new ApiResult(error.type, `商品 ${request.barcodes} 查询失败：${error.msg || '网络错误'}`)
    }
    finally {
      this.waiting--
      if (!this.waiting && !this.ended) hideLoading()
    }
  }

  /** For a page that is left: drops all answers that are still missing, and removes the loading indicator. */
  end() {
    this.ended = true
    if (this.waiting) hideLoading()
  }
}
