/*
 * Prints a bill and counts its printouts, or shares a link to it. Both public methods run their
 * work through the bill's exclusive, under separate names, and load the printing code when it is
 * needed. Printing works on a copy of the header, and the bill's own count rises when the printed
 * callback runs.
 */
import type { BasePage, Row } from '@/base/BasePage'
import { loadPrinting } from '@/base/loadPrinting'
import type { BillHeader } from '@/core/bills/BillHeader'
import type { BillKind } from '@/core/bills/billKinds'
import { ConfigType } from '@/core/print/records'
import { billService } from '@/services/billService'
import { tools } from '@/device/tools'

interface Bill extends BasePage {
  readonly billtype: number
  readonly kind: BillKind
  readonly header: BillHeader
  readonly list: object[]
  readonly dataChanged: boolean
}

/** Prints a bill, and shares it as a link. */
export class BillPrinting {
  constructor(private readonly bill: Bill) {}

  printClick(billtype = this.bill.billtype, configType: number = ConfigType.Print) {
    return this.bill.exclusive('print', () => this.print(billtype, configType))
  }

  onShareClick() {
    return this.bill.exclusive('share', () => this.share())
  }

  private async print(billtype: number, configType: number) {
    const { bill } = this
    const { getPrintStructure, printDocument } = await loadPrinting()
    // A copy, because printing writes into the header.
    const header: Row = { ...bill.header, print_count: (bill.header.print_count ?? 0) + 1 }
    await printDocument(bill, {
      billtype,
      configType,
      data: { header, list: bill.list as Row[] },
      urlType: 'ticket',
      // The template is filled from the copy, so a bill printed twice before shows 3 on this
      // printout, while its own header still holds 2.
      structure: template => getPrintStructure(template, header),
      printed() {
        bill.header.print_count = (bill.header.print_count ?? 0) + 1
        // A failed log entry is ignored, as the document is printed by then.
        billService.printLog({ billid: header.billid }).catch(() => {})
      },
    })
  }

  /** Shares a link to the bill as the server has it, without unsaved changes. */
  private async share() {
    const { bill, bill: { billtype, header, kind } } = this
    // Declining ends here, before a link is made. Without unsaved changes nothing is asked.
    if (bill.dataChanged && !await bill.showConfirm('', '修改尚未保存，分享的是修改前的单据，确定分享吗?')) return
    const { getPrintOrShareStructure, shareLinkOf } = await loadPrinting()
    const url = await shareLinkOf(bill, billtype, 'ticket', template => getPrintOrShareStructure(template, header as Row))
    const filename = `单据(${header.billcode ?? ''})`
    tools.share({ title: '分享单据', text: kind.shareText, imgUrl: url, url, filename, type: '.jpg', miniprogram: false }, text => bill.showMessage(text))
  }
}
