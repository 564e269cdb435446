import type { Row } from '@/base/BasePage'
import { billService } from '@/services/billService'
import { firstPage } from '@/services/paging'
import { ReportBase } from '../../../report/ReportBase'

interface ShopOrderRow {
  billid: number
  billtype: number
  billcode: string
  profileid: number | string
  dfullname: string
  taxedmoney: number
  outqty: number
  billdate: string
  _isGroupFirst?: boolean
}

/** Orders of the online shop that wait to be approved as sales, or turned down. */
export class ShopOrder extends ReportBase<ShopOrderRow> {
  override title = '商城订单'
  override pageId = 'sale_order_track_mall'
  override sortFields = ['billdate']
  override groupEnable = true
  override reportparam = firstPage({ pagetype: 'b2b' })
  override conditionparam: Row = this.getDefaultConditionParam()
  refuseItem?: ShopOrderRow
  rejectMessage = ''

  override getDefaultConditionParam(): Row {
    return {
      billcode: '', indexcontactor: '', sinoutfullname: '', sinoutid: '', dfullname: '', did: '', dnode: '',
      cid: '', cfullname: '', cnode: '', status: '-1', paytype: '-1', paystatus: '-1', remark: '', cancelorder: 'false',
      begindate: this.defaultBeginDate, enddate: this.defaultEndDate, pageid: this.pageId, pagetype: 'b2b',
      ordersource: '-1', deliverytype: '-1', distributid: '', distributfullname: '', comestoreaddress: '', period: '',
      gfullname: '', malltype: '-1', outstockdatebegindate: '', outstockdateenddate: '',
      usedeal1: 0, usedeal2: 0, usedeal3: 0, dealsfullname: '', deal1id: '', deal2id: '',
    }
  }

  /** A message opens this list with a single order. Every later query asks for all orders again. */
  override doQuery() {
    delete this.conditionparam.billid
    super.doQuery()
  }

  gotoAudit({ billid }: ShopOrderRow) {
    this.openView('saleorderdraft', { billid })
  }

  refuse(row: ShopOrderRow) {
    this.refuseItem = row
    this.control<{ show(): void }>('rejectModal')?.show()
  }

  doRefuse() {
    return this.exclusive('refuse', async () => {
      const { billid, billtype, billcode, profileid } = this.refuseItem!
      await billService.cancelShopOrder({ billid, billtype, billcode, reason: this.rejectMessage, profileid })
      this.showMessage('操作成功')
      this.doQuery()
    })
  }

  /** The operator may have turned an order down on the page of the bill. */
  override onPageResult(data: unknown, viewname: string) {
    super.onPageResult(data, viewname)
    if (viewname === 'saleorderdraft') this.doQuery()
  }
}
