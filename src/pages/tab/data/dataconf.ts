import { RecordPageBase } from '@/base/RecordPageBase'
import { type DashboardBoard, type DashboardSection, dataDefaultMenu, loadLayout, saveLayout } from './dashboardLayout'

/** Puts the shown sections in the order of their places, and the hidden ones behind them as they were. */
function inOrder(list: readonly DashboardSection[]): DashboardSection[] {
  const shown = list.filter(({ isShow }) => isShow === 1).sort((one, other) => one.SortNumber - other.SortNumber)
  const hidden = list.filter(({ isShow }) => isShow !== 1)
  return [...shown, ...hidden].map((section, SortNumber) => ({ ...section, SortNumber }))
}

/** Which cards stand on the boards of the analysis tab, and in which order. */
export class DataConf extends RecordPageBase {
  override title = '分析看板配置'
  /** The colour of each board's marks. */
  readonly colors = ['#FF9D60', '#6FAFED', '#6ECFF2', '#4AC8C5']
  /** The boards as they were loaded. The grids work on copies of them. */
  boards: DashboardBoard[] = []
  /** The boards with the operator's changes, ready to be saved. */
  allData: DashboardBoard[] = []

  override onLoad() {
    super.onLoad()
    void this.getData()
  }

  getData() {
    return this.loadRecord(async () => ({ type: 'normal', reqid: '', msg: '', data: await loadLayout() }), (boards) => {
      this.boards = boards
      this.allData = [...boards]
    })
  }

  onDragSortChange(list: DashboardSection[], index: number) {
    this.allData[index] = { ...this.allData[index]!, list }
  }

  save() {
    return this.exclusive('save', async () => {
      if (!await saveLayout(this.allData.map(board => ({ ...board, list: inOrder(board.list) })))) return
      this.showMessage('保存成功')
      this.onBackClick()
    })
  }

  initsave() {
    return this.exclusive('save', async () => {
      if (!await saveLayout(dataDefaultMenu)) return
      this.showMessage('初始化成功')
      await this.getData()
    })
  }
}
