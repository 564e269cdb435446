import { BasePage } from '@/base/BasePage'
import { messageClientService } from '@/base/messageClientService'
import { BillType } from '@/core/bills/BillType'
import { config } from '@/core/config'
import { DateRangePresets } from '@/core/DateRangePresets'
import { readStored } from '@/platform/storage'
import { Aborted } from '@/services/ApiResult'
import { countUnread } from '@/services/messages'
import { firstPage } from '@/services/paging'
import { atOnce, Request } from '@/services/request'
import { tools } from '@/device/tools'
import { offerUpdate } from '@/device/update'
import { defaultHomeMenu, defaultOthersMenu } from './defaultMenus'

type Figures = Record<'salecount' | 'totalmoney' | 'profit', unknown>

/** Figures that were not loaded show as a dash, as 0 could be taken for the real figure. */
const none: Figures = { salecount: '–', totalmoney: '–', profit: '–' }
const masked: Figures = { salecount: '****', totalmoney: '****', profit: '****' }

/** The kinds of records to search, each with the page that lists them. */
const searches = { 商品: 'goodsmanage', 客户: 'customermanage', 供应商: 'suppliermanage' }
type Searched = keyof typeof searches

function todaysSales() {
  const { begindate, enddate } = DateRangePresets.getDateRange('today')
  return {
    reportparam: firstPage({ pagerow: 18, searchtype: 'summary' }),
    conditionparam: {
      pageid: 'kavrens_sale_order_statistics', begindate, enddate, billtype: BillType.Sale, billtypes: '-1', pagetype: 'erp',
      charttype: 0, datetype: 0, isgrid: 1, usedeal1: 0, usedeal2: 0, usedeal3: 0, ifred: false,
      bid: '', cid: '', did: '', dnode: '', bfullname: '', sinoutid: '', sinoutnode: '', cfullname: '',
      sinoutfullname: '', dealsfullname: '', deal1id: '', deal2id: '',
    },
  }
}

export class HomeTab extends BasePage {
  /** The figures last received, also while the operator hides them. */
  sumdatasrouce = { ...none }
  todayData = { ...none }
  /** The day of these figures. */
  private day = ''
  /** The last update failed: the figures on the screen are older. */
  outdated = false
  /** Whether the figures show or are hidden; also the name of the button's glyph, an open or a closed eye. */
  dataEye: 'xianshishuju' | 'yincangshuju' = 'xianshishuju'
  NewmessageNo = 0
  searchKey = ''
  readonly list = Object.keys(searches) as Searched[]
  checkname: Searched = '商品'

  get menu() {
    return config.getShowMenu(defaultHomeMenu)
  }

  get others() {
    return config.getShowMenu(defaultOthersMenu)
  }

  override onLoad() {
    super.onLoad()
    new messageClientService().start(true)
    if (!readStored('loginstatus')) {
      this.openView('login')
      return
    }
    tools.InitPush()
    this.checkIsNeedUpdate()
  }

  override onShow() {
    void this.getHomePageData()
  }

  /** A bill that was left while it was being stored hands back its result only after this tab is shown. */
  override onPageResult(data: unknown, viewname: string) {
    super.onPageResult(data, viewname)
    if (this.host?.entry.shown) void this.getHomePageData()
  }

  async getHomePageData() {
    await Promise.all([this.loadFigures(), this.loadUnread()].map(loading =>
      loading.catch((error: unknown) => this.showFailure(error))))
  }

  private async loadFigures() {
    const query = todaysSales()
    const { begindate } = query.conditionparam
    if (this.day !== begindate) this.forgetFigures()
    this.day = begindate
    const answer = Request.post<{ sumdatasource?: Partial<Figures> }>('qx.erp.bll.report.reportmanager.getdatalist', query, atOnce)
    const { data } = await this.latest('figures', answer).catch((error: unknown) => {
      this.outdated ||= !(error instanceof Aborted)
      throw error
    })
    this.outdated = false
    Object.assign(this.sumdatasrouce, data?.sumdatasource)
    if (this.dataEye !== 'xianshishuju') return
    const { salecount, totalmoney, profit } = this.sumdatasrouce
    this.todayData = { salecount: salecount || 0, totalmoney: totalmoney || 0, profit: profit || 0 }
  }

  /** Yesterday's figures must not show as today's, not even while the new ones are loading. */
  private forgetFigures() {
    this.sumdatasrouce = { ...none }
    if (this.dataEye === 'xianshishuju') this.todayData = { ...none }
  }

  private async loadUnread() {
    this.NewmessageNo = await this.latest('unread', countUnread()) ?? this.NewmessageNo
  }

  eyeClick() {
    const hide = this.dataEye === 'xianshishuju'
    this.dataEye = hide ? 'yincangshuju' : 'xianshishuju'
    this.todayData = { ...hide ? masked : this.sumdatasrouce }
  }

  doSearch() {
    this.openView(searches[this.checkname], { keywords: this.searchKey })
  }

  oncheckClick(name: Searched) {
    this.checkname = name
  }

  checkIsNeedUpdate() {
    void tools.checkNewVersion(offerUpdate)
  }
}
