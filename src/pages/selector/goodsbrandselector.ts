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

/** Picks a product's brand. The company's brands can also be added, renamed and deleted here. */
export class GoodsBrandSelector extends SelectorPageBase<Brand> {
  override title = '选择品牌'
  override target = 'qx.erp.bll.bas.brand.search'
  override primaryKey = 'brandid'
  override conditionparam: Row = { iid: '', searchkey: '', showtree: false, root: '00000', onlyshowscoped: false }
  override reportparam: Row = firstPage({ pagerow: 9999 })

  /** Edit mode: brands can be renamed and deleted, but not chosen. */
  isbrandeditor = false
  /** The dialog for a brand's name is open. */
  branddia = false
  /** The question before a brand is deleted is open. */
  brandeleteddia = false
  /** What the open dialog does, and the brand with which it does that. */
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

  /** Prepares a dialog. While a brand is being stored, the dialog shows that brand instead. */
  private start(method: Method, { brandid, fullname }: Brand) {
    if (this.operationStatus.save) return
    this.method = method
    this.values = { brandid, fullname }
    this.sender.forget()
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
      // The operator wants to choose the new brand: a search that would hide it is cleared.
      if (method === 'add' && !fullname.includes(this.conditionparam.searchkey)) this.conditionparam.searchkey = ''
      this.reload()
    })
  }
}
