/*
 * Lists customers and leads from a row to the customer editor or to a receipt. The filter is held
 * in two places: the category travels with the paging, while the level, the dates and the other
 * choices are conditions of the query. Code that reads or clears the filter therefore has to deal
 * with both.
 */
import type { Row } from '@/base/BasePage'
import { BaseInfoList } from '../BaseInfoList'

interface Customer {
  did: number
  fullname: string
  /** The name of the level. */
  tfullname?: string
  /** 1: deleted. */
  flag: number
  c_mobile?: string
  artotal?: number | string
}

/**
 * A function rather than a shared constant, so that a category chosen in one paging object can't
 * carry over into the next.
 */
const newPaging = (): Row => ({ pagerow: 20, pagenumber: 0, pagetype: 'erp', parid: 0, parentfullname: '' })

/** The company's customers with what they owe. */
export class CustomerManage extends BaseInfoList<Customer> {
  readonly noun = '客户'
  override title = '客户列表'
  override target = 'qx.erp.bll.bas.customer.getlist'
  /**
   * This calls the method while the object is still being built, so the defaults must not rely on
   * fields that are initialized further down.
   */
  override conditionparam: Row = { ...this.getDefaultConditionParam(), dealertypeid: 0 }
  /** The chosen category is sent with the paging (`parid`), not with the conditions. */
  override reportparam = newPaging()

  override get filtered(): boolean {
    // A parid of 0 means that no category is chosen; any other id counts as a filter even when the
    // conditions are at their defaults.
    return super.filtered || Boolean(this.liststore.paging.parid)
  }

  add() {
    this.openView('customereditor')
  }

  onItemClick(data: Customer) {
    this.openView('customereditor', { data })
  }

  /** Opens a receipt from the customer. */
  pay({ did, fullname }: Customer) {
    this.openView('paybycustomer', { isGotoPay: true, did, dfullname: fullname })
  }

  // The filter drawer

  chooseDays(begin: string, end: string) {
    // The arguments are the names of two conditions, not dates: with createtimebegin and
    // createtimeend, the picker starts from the values stored under those names.
    const { [begin]: from, [end]: to } = this.conditionparam
    this.openPickerDateRange({ start: from, end: to }, this.conditionparam, begin, end, () => this.doQuery())
  }

  chooseCategory() {
    // In the mapping the left side names the field to fill and the right side the field of the
    // chosen category, so its parentid ends up in parid.
    this.openSelector('dealerclassfiy', { bastype: 'customer', title: '客户分类' }, undefined, this.reportparam, {
      parid: 'parentid', parentfullname: 'parentfullname',
    })
  }

  chooseLevel() {
    this.openSelector('customerlevel', {}, undefined, this.conditionparam, { dealertypeid: 'dealertypeid', tfullname: 'dtypefullname' })
  }

  override onFilterClear() {
    // Going back to new paging sets parid to 0 and empties the category's name, which lie outside
    // the conditions.
    this.reportparam = newPaging()
    super.onFilterClear()
  }

  override getDefaultConditionParam(): Row {
    return {
      showtree: false, showstop: false, pnode: '00000', root: '00001', bastype: 'customer', keywords: '',
      lasttradedatebegin: '', lasttradedateend: '', createtimebegin: '', createtimeend: '', tfullname: '', defaultclerk: 0, cfullname: '',
      cid: '-1', fromtype: '-1', sid: '-1', sfullname: '', rid: 0, rfullname: '', showline: true, itemtype_img: '', sourceavable: false,
      onlyshowbuyaccount: false, lid1: '', lid2: '', lid3: '', showstopstatus: '2', showhzstatus: '-1', customertype: '-1',
      shownoconsumed: false, address: '', shownull: 0, c_address: '', lfullname1: '', lfullname2: '', lfullname3: '',
    }
  }
}
