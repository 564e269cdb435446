import { TabPageBase } from '@/base/TabPageBase'
import { Aborted } from '@/services/ApiResult'
import type { BoardBase } from './BoardBase'
import { type DashboardBoard, loadLayout } from './dashboardLayout'

/** The company's figures on four boards, each laid out as its operator likes it. */
export class DataTab extends TabPageBase {
  override title = '经营分析'
  override tabBars = [
    { id: 'saledata', name: '销售分析' },
    { id: 'fundsdata', name: '资金利润' },
    { id: 'buydata', name: '采购分析' },
    { id: 'waredata', name: '仓库分析' },
  ]

  /** In the order of the tabs. */
  boards: DashboardBoard[] = []
  layoutFailed = false

  override onShow() {
    super.onShow()
    void this.getData()
    const board = this.section<BoardBase>() ?? this.section<BoardBase>(0)
    board?.clearData()
    board?.searchData()
  }

  /** A board that is only drawn now asks by itself. */
  override onTabChange(index: number) {
    super.onTabChange(index)
    this.section<BoardBase>()?.searchData()
  }

  /** The layout may have been changed, here or on another phone. */
  async getData() {
    this.layoutFailed = false
    try {
      this.boards = await this.latest('layout', loadLayout())
    }
    catch (error) {
      this.layoutFailed = !(error instanceof Aborted)
    }
  }
}
