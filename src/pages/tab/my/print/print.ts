import { BasePage } from '@/base/BasePage'
import { config } from '@/core/config'
import type { PageQuery } from '@/platform/pages'
import { type GlobalPrintSettings, printService } from '@/services/printService'
import { type PrintMenuEntry, printMenu } from '../settingOptions'

/** How the whole company prints, with a menu of the templates for bills and statements. */
export class PrintSettings extends BasePage {
  override title = '打印设置'
  readonly menu = printMenu
  printConfig: GlobalPrintSettings = { isselectconfig: false, remoteprint: false, remoteprintpoint: '', isblue: true }

  override onLoad(query?: PageQuery) {
    super.onLoad(query)
    const { IsSelectConfig, RemotePrint, RemotePrintPoint } = config.getErpCfg()
    this.printConfig = {
      // A setting that was not loaded stays undefined: it isn't sent then, and saving doesn't switch it off.
      isselectconfig: IsSelectConfig === undefined ? undefined : Boolean(IsSelectConfig),
      remoteprint: RemotePrint === undefined ? undefined : Boolean(RemotePrint),
      remoteprintpoint: RemotePrintPoint,
      isblue: true,
    }
  }

  /** Remote printing needs a printer. The page that chooses it saves it together with the switches of `printConfig`. */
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

/** Stores the company's print settings, then reloads the configuration, which the next print reads. */
export async function savePrintSettings(page: BasePage, settings: GlobalPrintSettings) {
  const { data } = await printService.saveGobalPrintConfig(settings)
  if (data?.result !== 'success') return
  config.getErpCfg(true)
  page.showMessage('保存成功!')
}
