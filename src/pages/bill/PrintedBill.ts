/*
 * Adds printing and link sharing to a stored bill. Both load the printing code only when asked for
 * and run through `exclusive`, which ignores them while another action is busy. Each then picks a
 * structure for the template it is handed, from this bill's header.
 */
import type { Row } from '@/base/BasePage'
import { loadPrinting } from '@/base/loadPrinting'
import { WebPrintRomoteClientService } from '@/base/WebPrintRomoteClientService'
import type { BillHeader } from '@/core/bills/BillHeader'
import { ConfigType } from '@/core/print/records'
import type { PageQuery } from '@/platform/pages'
import { billService } from '@/services/billService'
import { tools } from '@/store/tools'
import { StoredBill } from './StoredBill'

/** A bill that can be printed, and shared as a link. */
export abstract class PrintedBill<Line extends object = Row, Header extends BillHeader = BillHeader> extends StoredBill<Line, Header> {
  override onLoad(query?: PageQuery) {
    super.onLoad(query)
    // The printers are found by the time somebody prints.
    WebPrintRomoteClientService.start()
  }

  /**
   * Another `billtype` changes what the printing goes by, while header and lines stay this bill's.
   */
  printClick(billtype: number = this.billtype, configType: number = ConfigType.Print) {
    return this.exclusive('print', async () => {
      // Not awaited, and its failure is swallowed: a lost log entry doesn't stop the printing.
      billService.printLog({ billid: this.header.billid }).catch(() => {})
      // Raised before the header is copied, so the printout counts itself: none gives 1, and "2"
      // gives 3, not "21".
      this.header.print_count = Number(this.header.print_count ?? 0) + 1
      const { getPrintStructure, printDocument } = await loadPrinting()
      // A copy: what printing notes in it is no matter of the bill.
      const header: Row = { ...this.header }
      await printDocument(this, {
        billtype,
        configType,
        data: { header, list: this.list as Row[] },
        urlType: 'ticket',
        // The same copy as in `data`, so both see what is noted in it.
        structure: template => getPrintStructure(template, header),
      })
    })
  }

  onShareClick() {
    return this.exclusive('share', async () => {
      const { getPrintOrShareStructure, shareLinkOf } = await loadPrinting()
      const header: Row = this.header
      const link = await shareLinkOf(this.billtype, 'ticket', template => getPrintOrShareStructure(template, header))
      // Without a bill code the name is 单据().
      this.doShareBill(link, `单据(${this.header.billcode ?? ''})`)
    })
  }

  doShareBill(url: string, filename: string) {
    const options = { title: '分享单据', text: this.kind.shareText, imgUrl: url, url, filename, type: '.jpg', miniprogram: false }
    tools.share(options, message => this.showMessage(message))
  }
}
