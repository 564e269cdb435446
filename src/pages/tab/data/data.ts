import { TabPageBase } from '@/base/TabPageBase'
import { Aborted } from '@/services/ApiResult'
import type { BoardBase } from './BoardBase'
import { type DashboardBoard, loadLayout } from './dashboardLayout'

/** The company's figures on four boards, laid out as the operator likes them. */
export class DataTab extends TabPageBase {
  override title = '经营分析'
  override tabBars = [
    { id: 'saledata', name: '销售分析' },
    { id: 'fundsdata', name: '资金利润' },
    { id: 'buydata', name: '采购分析' },
    { id: 'waredata', name: '仓库分析' },
  ]

  /** The layouts of the boards, in the order of the tabs. */
  boards: DashboardBoard[] = []
  layoutFailed = false

  override onShow() {
    super.onShow()
    void this.getData()
    const board = this.section<BoardBase>() ?? this.section<BoardBase>(0)
    board?.clearData()
    board?.searchData()
  }

  /** Asks for the figures of the board anew. One that is drawn for the first time asks by itself. */
  override onTabChange(index: number) {
    super.onTabChange(index)
    this.section<BoardBase>()?.searchData()
  }

  /** Loads the layout, which may have been changed meanwhile, here or on another phone. */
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
