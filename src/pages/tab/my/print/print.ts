import { BasePage } from '@/base/BasePage'
import { config } from '@/core/config'
import type { PageQuery } from '@/platform/pages'
import { type GlobalPrintSettings, printService } from '@/services/printService'
import { type PrintMenuEntry, printMenu } from '../settingOptions'

/** How the whole company prints, and the way to the template of each type. */
export class PrintSettings extends BasePage {
  override title = '打印设置'
  readonly menu = printMenu
  printConfig: GlobalPrintSettings = { isselectconfig: false, remoteprint: false, remoteprintpoint: '', isblue: true }

  override onLoad(query?: PageQuery) {
    super.onLoad(query)
    const { IsSelectConfig, RemotePrint, RemotePrintPoint } = config.getErpCfg()
    this.printConfig = {
      // Not loaded is not off: what has no value isn't sent.
      isselectconfig: IsSelectConfig === undefined ? undefined : Boolean(IsSelectConfig),
      remoteprint: RemotePrint === undefined ? undefined : Boolean(RemotePrint),
      remoteprintpoint: RemotePrintPoint,
      isblue: true,
    }
  }

  /** A remote printer has to be chosen; that page writes it into the very same record. */
  onRemoteChange(on: boolean) {
    if (on) this.openView('remoteprint', { printConfig: this.printConfig })
  }

  override onPageResult(data: unknown, viewname: string) {
    super.onPageResult(data, viewname)
    if (viewname === 'remoteprint') this.printConfig.remoteprintpoint = data as string
  }

  toPrintCommon(entry: PrintMenuEntry) {
    this.openView('printCommon', { data: entry })
  }

  save() {
    return this.exclusive('save', () => savePrintSettings(this, this.printConfig), '保存失败')
  }
}

/** The next print reads the company's configuration: it is fetched anew. */
export async function savePrintSettings(page: BasePage, settings: GlobalPrintSettings) {
  const { data } = await printService.saveGobalPrintConfig(settings)
  if (data?.result !== 'success') return
  config.getErpCfg(true)
  page.showMessage('保存成功!')
}
