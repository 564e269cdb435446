import { provideWebPlugin } from './plugins'

/** A device as the search reports it. Pages that remember a device store the whole record. */
export interface FoundDevice {
  name?: string
  deviceId: string
}

/** Finds Bluetooth devices. A failed call rejects with a record that may hold an `errCode`. */
export interface BluetoothPlugin {
  open(): Promise<void>
  getState(): Promise<unknown>
  /** Resolves when the search has begun; `found` runs whenever there are new devices. */
  startDiscovery(found: () => void): Promise<void>
  stopDiscovery(): void
  getDevices(): Promise<FoundDevice[]>
  closeConnection(deviceId: string): void
  close(): void
}

// The part of the browser's Bluetooth interface that is used here.

interface Characteristic {
  properties: { write: boolean, writeWithoutResponse: boolean }
  writeValueWithResponse(bytes: BufferSource): Promise<void>
  writeValueWithoutResponse(bytes: BufferSource): Promise<void>
}
interface Service { getCharacteristics(): Promise<Characteristic[]> }
interface Server {
  connected: boolean
  connect(): Promise<Server>
  disconnect(): void
  getPrimaryServices(): Promise<Service[]>
}
interface WebDevice { id: string, name?: string, gatt: Server }
interface WebBluetooth {
  getAvailability(): Promise<boolean>
  getDevices?(): Promise<WebDevice[]>
  requestDevice(options: object): Promise<WebDevice>
}

export function webBluetooth(): WebBluetooth | undefined {
  return (navigator as { bluetooth?: WebBluetooth }).bluetooth
}

/** The services to which receipt printers listen. A page may use only those that it names when it asks for a device. */
const printerServices = [
  '000018f0-0000-1000-8000-00805f9b34fb',
  '0000ff00-0000-1000-8000-00805f9b34fb',
  '0000ffe0-0000-1000-8000-00805f9b34fb',
  '0000ae30-0000-1000-8000-00805f9b34fb',
  '49535343-fe7d-4ae5-8fa9-9fafd205e455',
  'e7810a71-73ae-499d-8c15-faa9aef0c3f2',
]

const chosen = new Map<string, WebDevice>()

/** A device that the operator chose in this window, or that the browser still allows. */
export async function webDevice(deviceId: string): Promise<WebDevice | undefined> {
  return chosen.get(deviceId) ?? (await webBluetooth()?.getDevices?.())?.find(device => device.id === deviceId)
}

if (webBluetooth()) {
  provideWebPlugin('bluetooth', {
    async open() {
      if (!await webBluetooth()!.getAvailability()) throw new Error('Bluetooth is off')
    },
    getState: async () => true,
    /** The browser shows its own list of devices, and gives the page only the one that the operator chooses. */
    async startDiscovery(found) {
      const device = await webBluetooth()!.requestDevice({ acceptAllDevices: true, optionalServices: printerServices }).catch(() => undefined)
      if (!device) return
      chosen.set(device.id, device)
      found()
    },
    stopDiscovery() {},
    getDevices: async () => [...chosen.values()].map(({ id, name }) => ({ deviceId: id, name })),
    closeConnection: deviceId => chosen.get(deviceId)?.gatt.disconnect(),
    close() {},
  } satisfies BluetoothPlugin)
}
