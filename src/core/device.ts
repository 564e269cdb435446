import { reactive } from 'vue'
import { askModel, type SystemInfo } from '@/platform/system'

/** Handheld terminals with a scan key of their own. */
const terminals = /^(N5|N5S|N2S000)$|NLS-MT\d/

class DeviceInformation {
  pixelRatio = 1
  platform: SystemInfo['platform'] | '' = ''
  system = ''
  model = ''
  brand = ''
  statusBarHeight = 0
  screenWidth = 0
  screenHeight = 0
  windowWidth = 0
  windowHeight = 0
  /** A handheld scanner terminal: codes come from its scan key instead of the camera. */
  PDA = false

  setSystemInfo(info: SystemInfo) {
    Object.assign(this, info)
    this.setModel(info.model)
    // Newer browsers keep the model to themselves until they are asked.
    if (info.model === 'K') void askModel().then(model => model && this.setModel(model))
  }

  private setModel(model: string) {
    this.model = model
    this.PDA = terminals.test(model)
  }
}

export const DeviceInfo = reactive(new DeviceInformation())
