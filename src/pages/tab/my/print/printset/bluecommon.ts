import { BasePage } from '@/base/BasePage'
import { loadPrinting } from '@/base/loadPrinting'
import { readScans } from '@/base/scans'
import type { BluetoothPlugin, FoundDevice } from '@/platform/bluetooth'
import { hideLoading, showLoading } from '@/platform/feedback'
import type { PageQuery } from '@/platform/pages'
import { findPlugin } from '@/platform/plugins'
import type { PrintPlugin } from '@/platform/printer'
import { readStored, writeStored } from '@/platform/storage'
import { getPlatform } from '@/platform/system'
import { tools } from '@/device/tools'

const NONE = '没有连接打印机'
/** After so long without an answer a device counts as out of reach. */
const CONNECT_LIMIT = 20_000
const REFRESH_TIME = 1000

/** Printers or scanners: the plugin that connects them, and the key under which the chosen one is stored. */
interface DeviceKind { plugin: 'print' | 'scan', key: 'printDevice' | 'scanDevice' }

const codeOf = (error: unknown): unknown => (error as { errCode?: unknown } | undefined)?.errCode ?? 0

/** Finds the Bluetooth devices nearby, connects one and keeps it for later: a receipt printer or a scanner. */
export class BlueCommon extends BasePage {
  printerList: FoundDevice[] = []
  printerName = NONE
  /** False for a moment after a tap on "刷新": the content disappears, so that the operator sees that something happens. */
  flag = true
  /** Why this browser can't connect such devices; empty if it can. */
  hint = ''
  private left = false
  private endScans = () => {}

  private get kind(): DeviceKind {
    return this._request_params.type === 'scanBarcode' ? { plugin: 'scan', key: 'scanDevice' } : { plugin: 'print', key: 'printDevice' }
  }

  private get bluetooth() {
    return findPlugin<BluetoothPlugin>('bluetooth')
  }

  /** The plugin of the printers or scanners. Both have the functions that this page calls. */
  private get device() {
    return findPlugin<Partial<PrintPlugin>>(this.kind.plugin)
  }

  override onLoad(query?: PageQuery) {
    super.onLoad(query)
    this.title = this._request_params.title ?? ''
    void this.start()
  }

  override onShow() {
    super.onShow()
    this.left = false
  }

  /** Hiding the page would end the connection to its device. */
  override onNewDay() {}

  private async start() {
    await loadPrinting()
    if (!this.device?.connect && this.kind.plugin === 'scan') {
      this.hint = '请在手机的蓝牙设置中配对扫码枪，配对后可直接扫码'
    }
    else if (!this.bluetooth || !this.device) {
      this.hint = '当前浏览器不能连接蓝牙打印机，可在“打印设置”中改用远程打印'
    }
    else if (await this.openAdapter(this.bluetooth)) {
      await this.discover()
    }
  }

  private async openAdapter(bluetooth: BluetoothPlugin): Promise<boolean> {
    try {
      await bluetooth.open()
    }
    catch {
      this.showMessage('本机蓝牙未打开!')
      return false
    }
    try {
      await bluetooth.getState()
      return true
    }
    catch (error) {
      this.showMessage(`获取本机蓝牙适配器状态失败，错误码：${codeOf(error)}`)
      return false
    }
  }

  private async discover() {
    if (this.left || this.hint) return
    try {
      await this.bluetooth?.startDiscovery(() => void this.readDevices())
    }
    catch (error) {
      this.showCode(error)
    }
  }

  private async readDevices() {
    try {
      this.printerList = await this.bluetooth!.getDevices()
    }
    catch (error) {
      this.showCode(error)
    }
  }

  private showCode(error: unknown) {
    if (codeOf(error)) this.showMessage(String(codeOf(error)))
  }

  onItemClick(item: FoundDevice) {
    const device = { ...item }
    this.bluetooth?.stopDiscovery()
    showLoading('正在连接...')
    let waiting = true
    const end = (made: boolean) => {
      if (!waiting) return
      waiting = false
      hideLoading()
      if (made) this.onConnected(device)
      else this.showMessage('连接失败，请重试!')
    }
    this.after(CONNECT_LIMIT, () => end(false))
    void loadPrinting().then(({ isConnected }) => tools.connect(this.kind.plugin, device, (result) => {
      if (isConnected(result)) end(true)
      // On iOS any other result is a failure. Elsewhere only an empty one is: the rest say that the device still connects.
      else if (getPlatform() === 'ios' || [0, '0', '', false].includes(result as never)) end(false)
    }))
  }

  private onConnected(device: FoundDevice) {
    writeStored(this.kind.key, device)
    this.printerName = device.name ?? ''
    this.showMessage('连接成功!')
    // Shows each scanned code, so that the operator can try the scanner.
    this.endScans()
    if (!this.left) this.endScans = readScans(this, code => this.showMessage(code))
  }

  openBluetooth() {
    this.device?.openBlue?.('', (result) => {
      if (Number(result) === 1) this.showMessage('打开手机蓝牙成功！')
      else if (Number(result) === 0) this.showMessage('打开手机蓝牙失败！')
    })
  }

  refresh() {
    this.flag = false
    showLoading('刷新')
    this.after(REFRESH_TIME, () => {
      hideLoading()
      this.flag = true
    })
    // Searches again: a browser lists devices only once per search, and connecting a device ends the search.
    void this.discover()
  }

  override onBackClick() {
    this.bluetooth?.stopDiscovery()
    this.device?.close?.('', () => this.printerName = NONE)
    super.onBackClick()
  }

  override onHide() {
    this.left = true
    this.endScans()
    hideLoading()
    this.bluetooth?.stopDiscovery()
    const printer = readStored<FoundDevice>('printDevice')
    if (printer) this.bluetooth?.closeConnection(printer.deviceId)
    this.bluetooth?.close()
    tools.closeScan()
    super.onHide()
  }
}
