import type { Row } from '@/base/BasePage'
import type { ListPageBase } from '@/base/ListPageBase'
import { loadPrinting } from '@/base/loadPrinting'
import { ConfigType } from '@/core/print/records'
import { tools } from '@/store/tools'

/** Prints a report, and shares it as a link. Each that can be printed has a code, by which its template is kept. */
export class ReportPrinting {
  constructor(private readonly report: ListPageBase) {}

  private get query() {
    const { conditionparam, reportparam } = this.report
    return { conditionparam, reportparam }
  }

  printClick(billtype: number) {
    const { report } = this
    return report.exclusive('print', async () => {
      const { getReportPrintStructure, printDocument } = await loadPrinting()
      await printDocument(report, {
        billtype,
        configType: ConfigType.Print,
        // Whose report it is, and of which days, stands in the conditions.
        data: { header: { ...report.conditionparam, ...report.summary }, list: report.datasource as Row[] },
        urlType: 'report',
        structure: template => getReportPrintStructure(template, report.summary, this.query),
      })
    })
  }

  onShareClick(billtype: number) {
    const { report } = this
    return report.exclusive('share', async () => {
      const { getReportShareStructure, shareLinkOf } = await loadPrinting()
      const url = await shareLinkOf(billtype, 'report', template => getReportShareStructure(template, report.summary, this.query))
      const title = '分享报表'
      tools.share({ title, text: title, imgUrl: url, url, filename: '报表', type: '.jpg', miniprogram: false }, message => report.showMessage(message))
    })
  }
}
