/*
 * Lists a single entry, for setting up a Bluetooth printer.
 */
import { BasePage } from '@/base/BasePage'

export class BluetoothSet extends BasePage {
  override title = '蓝牙设置'
  readonly menu = [{ type: 'bluetooth', title: '蓝牙打印设置' }]
}
