/*
 * Lists products under conditions that the operator sets in a filter drawer, and opens the editor
 * for a new or an existing product. Choices in the drawer are written to `conditionparam` straight
 * away, but take effect with the request that confirming starts.
 */
import type { Row } from '@/base/BasePage'
import { ALL_GOODS } from '@/core/categoryConditions'
import { BaseInfoList } from '../BaseInfoList'
import type { GoodsInfo } from './GoodsRecord'

interface GoodsRow extends Pick<GoodsInfo, 'gid' | 'code' | 'fullname' | 'flag'> {
  imgurl?: string
  ufullname: string
  /** The prices are for one of the unit `ufullname`. */
  prebuyprice: number | string
  presaleprice: number | string
  retailprice: number | string
}

/** The company's products. */
export class GoodsManage extends BaseInfoList<GoodsRow> {
  override title = '商品管理'
  readonly noun = '商品'
  override conditionparam: Row = { ...this.getDefaultConditionParam(), gid: '0', gfullname: '', gnames: '' }
  override reportparam: Row = { pagerow: 20, pagenumber: 0, pagetype: 'erp', parid: 0 }
  override pullDownRefresh = true

  override getDefaultConditionParam(): Row {
    return {
      brandid: '0', pnode: ALL_GOODS, bastype: 'goods', keywords: '', showstopstatus: '2', brandname: '', showstop: '2',
      showline: true, brand: '0',
    }
  }

  openGoods({ gid }: GoodsRow) {
    this.openView('goodseditor', { gid })
  }

  override add() {
    this.openView('goodseditor')
  }

  // The filter drawer

  chooseCategories() {
    this.openSelector('dealerclassfiy', { bastype: 'goods', title: '商品分类', filtertype: true, allinData: [] }, this.onGidChanged,
      this.conditionparam, { gid: 'parentid', gfullname: 'parentfullname', pnode: 'parenttnode' })
  }

  onGidChanged({ parentfullname }: { parentfullname: string }) {
    const { conditionparam } = this
    // The selector's fields have been copied into the conditions before this runs. The root
    // category therefore arrives with its own gid, for example '1', which is emptied so that it
    // does not narrow the list.
    if (conditionparam.pnode === ALL_GOODS) Object.assign(conditionparam, { gid: '', gnode: '', gfullname: '' })
    conditionparam.allinData = []
    conditionparam.gnames = parentfullname
  }

  override onFilterConfirm() {
    // The drawer edits `showstopstatus`. It has to be copied before the base class asks for the
    // list, or the request would carry the former status.
    this.conditionparam.showstop = this.conditionparam.showstopstatus
    super.onFilterConfirm()
  }
}
