import { BasePage } from '@/base/BasePage'
import { WebPrintRomoteClientService } from '@/base/WebPrintRomoteClientService'
import { config } from '@/core/config'
import type { PageQuery } from '@/platform/pages'
import type { GlobalPrintSettings } from '@/services/printService'
import { savePrintSettings } from './print'

/** Chooses the desktop printer on which the company's bills print. */
export class RemotePrint extends BasePage {
  override title = '远程打印设置'
  /** The name of the chosen printer. Its computer may be switched off: then `remoteprinters` lacks it. */
  checkval = ''
  pickerShow = false

  get remoteprinters() {
    return WebPrintRomoteClientService.getPrinters().map(({ printer }) => ({ fullname: printer }))
  }

  override onLoad(query?: PageQuery) {
    super.onLoad(query)
    WebPrintRomoteClientService.start()
    this.checkval = config.getErpCfg(true).RemotePrintPoint ?? ''
  }

  /** Saves the printer together with the switches on the page "打印设置", saved or not. */
  save() {
    const printConfig: GlobalPrintSettings = this._request_params.printConfig ?? { isblue: true }
    printConfig.remoteprintpoint = this.checkval
    void this.exclusive('save', () => savePrintSettings(this, printConfig), '保存失败')
    this.finish(this.checkval, 'remoteprint')
  }
}
