import { webBluetooth, webDevice } from './bluetooth'
import { encodeGbk } from './gbk'
import { provideWebPlugin } from './plugins'
import { getPlatform } from './system'

type Callback = (result: unknown) => void

/** A receipt printer that takes plain text. */
export interface PrintPlugin {
  connect(device: unknown, callback: Callback): void
  printWriteChinese(text: string, callback: Callback): void
  /** Switches the phone's Bluetooth on, and calls back with 1 if it is on, else with 0. */
  openBlue(none: '', callback: Callback): void
  /** Ends the connection, after writing everything that was sent before. */
  close(none: '', callback: Callback): void
}

/** Whether `connect` has succeeded: iOS answers with the text "true", others with 1 or true. */
export function isConnected(result: unknown): boolean {
  return getPlatform() === 'ios' ? result === 'true' : Number(result) === 1
}

/** How many bytes every Bluetooth printer takes at once. */
const PIECE = 20
/** Resets the printer, and makes it read two bytes as one Chinese character. */
const START = [0x1B, 0x40, 0x1C, 0x26]

class WebPrinter implements PrintPlugin {
  private write?: (bytes: Uint8Array<ArrayBuffer>) => Promise<void>
  private disconnect = () => {}
  private last: Promise<unknown> = Promise.resolve()

  /** Runs one task after the other: a second print must not run into the first. */
  private inTurn(task: () => Promise<void>, callback: Callback, answer: (done: boolean) => unknown = done => done) {
    this.last = this.last.then(task).then(() => true, () => false).then(done => callback(answer(done)))
  }

  connect(device: { deviceId?: string } | '', callback: Callback) {
    this.inTurn(() => this.open(device && device.deviceId), callback, done => getPlatform() === 'ios' ? String(done) : done)
  }

  private async open(deviceId?: string) {
    this.write = undefined
    const device = deviceId ? await webDevice(deviceId) : undefined
    if (!device) throw new Error('no such printer')
    const server = await device.gatt.connect()
    this.disconnect = () => server.disconnect()
    for (const service of await server.getPrimaryServices()) {
      for (const target of await service.getCharacteristics()) {
        // Where the printer confirms each piece, it never gets more than it can take.
        if (target.properties.write) this.write = bytes => target.writeValueWithResponse(bytes)
        else if (target.properties.writeWithoutResponse) this.write = bytes => target.writeValueWithoutResponse(bytes)
        if (this.write) return
      }
    }
    throw new Error('takes no data')
  }

  printWriteChinese(text: string, callback: Callback) {
    this.inTurn(() => this.send([...START, ...encodeGbk(text)]), callback)
  }

  private async send(bytes: number[]) {
    if (!this.write) throw new Error('not connected')
    for (let at = 0; at < bytes.length; at += PIECE) await this.write(new Uint8Array(bytes.slice(at, at + PIECE)))
  }

  /** A web page can't switch Bluetooth on, only see whether it is. */
  openBlue(_none: '', callback: Callback) {
    void webBluetooth()!.getAvailability().then(on => callback(on ? 1 : 0))
  }

  close(_none: '', callback: Callback) {
    this.inTurn(async () => this.disconnect(), callback)
  }
}

if (webBluetooth()) provideWebPlugin('print', new WebPrinter())
