import type { Row } from '@/base/BasePage'
import { SelectorPageBase, type SelectorRow } from '@/base/SelectorPageBase'
import { baseinfoService } from '@/services/baseinfoService'
import { firstPage } from '@/services/paging'
import { RecordSender } from '../baseinfo/RecordSender'

interface Brand extends SelectorRow {
  brandid: number | string
  fullname: string
}

type Method = 'add' | 'modify' | 'remove'

/** Picks the brand of a goods, and keeps the company's brands in order. */
export class GoodsBrandSelector extends SelectorPageBase<Brand> {
  override title = '选择品牌'
  override target = 'qx.erp.bll.bas.brand.search'
  override primaryKey = 'brandid'
  override conditionparam: Row = { iid: '', searchkey: '', showtree: false, root: '00000', onlyshowscoped: false }
  override reportparam: Row = firstPage({ pagerow: 9999 })

  /** Brands are renamed and deleted instead of chosen. */
  isbrandeditor = false
  /** The dialog for a name is open, and the question before deleting. */
  branddia = false
  brandeleteddia = false
  /** What the open one of them is about. */
  method: Method = 'add'
  values: Brand = { brandid: '', fullname: '' }
  private sender = new RecordSender(() => this.reload())

  override onItemClick(brand: Brand) {
    if (!this.isbrandeditor) super.onItemClick(brand)
  }

  brandeditor() {
    this.isbrandeditor = !this.isbrandeditor
  }

  addbrand() {
    this.start('add', { brandid: '', fullname: '' })
    this.branddia = true
  }

  brandbianji(brand: Brand) {
    this.start('modify', brand)
    this.branddia = true
  }

  delectbrand(brand: Brand) {
    this.start('remove', brand)
    this.brandeleteddia = true
  }

  /** What is being stored stays what it is. */
  private start(method: Method, { brandid, fullname }: Brand) {
    if (this.operationStatus.save) return
    this.method = method
    this.values = { brandid, fullname }
  }

  async onsavebrand() {
    const { method, values: { brandid, fullname } } = this
    if (!fullname) return this.showMessage('品牌名称不能为空!')
    await this.exclusive('save', async () => {
      const { data: code } = await baseinfoService.getpycode<{ pinyin?: string } | undefined>({ text: fullname })
      const request = {
        data: {
          brandid, fullname, easycode: code?.pinyin ?? '', remark: '', parentid: 0, preparentid: 0, parentfullname: '',
          parentnode: '00000', code: '', sfullname: '', default_sid: '', editortype: '',
        },
        bastype: 'brand',
        isparent: false,
      }
      await (method === 'remove' ? baseinfoService.baseRemove(request) : this.sender.send(request, method === 'add'))
      this.branddia = this.brandeleteddia = false
      // A new brand is there to be chosen, whatever was searched for before.
      if (method === 'add' && !fullname.includes(this.conditionparam.searchkey)) this.conditionparam.searchkey = ''
      this.reload()
    })
  }
}
