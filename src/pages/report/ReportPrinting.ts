import type { Row } from '@/base/BasePage'
import type { ListPageBase } from '@/base/ListPageBase'
import { loadPrinting } from '@/base/loadPrinting'
import { ConfigType } from '@/core/print/records'
import { tools } from '@/device/tools'

/** Prints a report, or shares it as a link. `billtype` is the code under which the report's print template is stored. */
export class ReportPrinting {
  constructor(private readonly report: ListPageBase) {}

  /** The rows on display and the query that they answer. The page's own conditions may already hold a period whose rows have not come. */
  private get shown() {
    const { datasource, summary, liststore: { conditions, paging } } = this.report
    return { datasource, summary, query: { conditionparam: conditions, reportparam: paging } }
  }

  private run(name: string, send: (shown: ReportPrinting['shown']) => Promise<void>) {
    const { report } = this
    if (!report.datasource.length && !report.empty) return report.showMessage('报表还没有加载完成')
    return report.exclusive(name, () => send(this.shown))
  }

  printClick(billtype: number) {
    return this.run('print', async ({ datasource, summary, query }) => {
      const { getReportPrintStructure, printDocument } = await loadPrinting()
      await printDocument(this.report, {
        billtype,
        configType: ConfigType.Print,
        // The conditions name the customer or supplier and the days.
        data: { header: { ...query.conditionparam, ...summary }, list: datasource as Row[] },
        urlType: 'report',
        structure: template => getReportPrintStructure(template, summary, query),
      })
    })
  }

  onShareClick(billtype: number) {
    return this.run('share', async ({ summary, query }) => {
      const { getReportShareStructure, shareLinkOf } = await loadPrinting()
      const url = await shareLinkOf(this.report, billtype, 'report', template => getReportShareStructure(template, summary, query))
      const title = '分享报表'
      tools.share({ title, text: title, imgUrl: url, url, filename: '报表', type: '.jpg', miniprogram: false }, message => this.report.showMessage(message))
    })
  }
}
