import { BasePage } from '@/base/BasePage'
import { WebPrintRomoteClientService } from '@/base/WebPrintRomoteClientService'
import { config } from '@/core/config'
import type { PageQuery } from '@/platform/pages'
import type { GlobalPrintSettings } from '@/services/printService'
import { savePrintSettings } from './print'

/** Chooses the desktop printer on which the company's bills print. */
export class RemotePrint extends BasePage {
  override title = '远程打印设置'
  /** The chosen printer's name, also when its computer is switched off just now. */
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

  /** Goes with the switches of the opener as they stand there. */
  save() {
    const printConfig: GlobalPrintSettings = this._request_params.printConfig ?? { isblue: true }
    printConfig.remoteprintpoint = this.checkval
    void this.exclusive('save', () => savePrintSettings(this, printConfig), '保存失败')
    this.finish(this.checkval, 'remoteprint')
  }
}
