import '@/platform/download'
import '@/platform/share'
import '@/platform/speak'
import type { DownloadPlugin } from '@/platform/download'
import { getText } from '@/platform/http'
import { findPlugin } from '@/platform/plugins'
import { closeScanner, readCodes } from '@/platform/scanner'
import type { ShareOptions, SharePlugin } from '@/platform/share'
import { playSound } from '@/platform/sound'
import type { SpeakPlugin } from '@/platform/speak'
import { getSettings, loadSettings } from '@/services/settings'

export interface VersionRecord {
  verName: string
  apkPath: string
  iosDownloadUrl: string
}

type Callback<T = unknown> = (result: T) => void

/** The web offers no push messages without a service of its own, nor connections to printers. */
interface PushPlugin {
  initPush(none: '', callback: Callback): void
}

interface DevicePlugin {
  connect?(device: unknown, callback: Callback): void
}

const ignore = () => {}

/** The version file is a list of records with single quotes around names and texts. */
function firstVersion(text: string): VersionRecord | undefined {
  try {
    const list: unknown = JSON.parse(text.replaceAll('"', '').replaceAll('\'', '"'))
    const first = (Array.isArray(list) ? list[0] : undefined) as VersionRecord | undefined
    return typeof first?.verName === 'string' ? first : undefined
  }
  catch {
    return undefined
  }
}

/** What the app asks of the device. Without the plugin for it an operation does nothing, its callback included. */
class Tools {
  /** Gives every scanned code to the callback until the returned function is called. */
  initScan(callback: Callback<string>): () => void {
    return readCodes(callback)
  }

  /** Call it after ending one's own `initScan`: the scanner stays on for other pages. */
  closeScan(callback: Callback = ignore) {
    closeScanner(callback)
  }

  speak(text: string, callback: Callback = ignore) {
    findPlugin<SpeakPlugin>('speak')?.speak(text, callback)
  }

  InitPush(callback: Callback = ignore) {
    findPlugin<PushPlugin>('push')?.initPush('', callback)
  }

  connect(plugin: string, device: unknown, callback: Callback) {
    findPlugin<DevicePlugin>(plugin)?.connect?.(device, callback)
  }

  /** A text that comes back is for the operator. */
  share(options: ShareOptions, callback: Callback<string | undefined> = ignore) {
    findPlugin<SharePlugin>('share')?.share(options, callback)
  }

  openQQ(number: string) {
    findPlugin<SharePlugin>('share')?.openQQ(number)
  }

  doUpdateApp(address: string) {
    findPlugin<DownloadPlugin>('down')?.downLoadApp(address)
  }

  /** Calls back with the latest published version, or never. */
  async checkNewVersion(callback: Callback<VersionRecord>) {
    const text = await loadSettings()
      .then(() => getText(getSettings().version))
      .then(reply => reply.text, () => '')
    const version = firstVersion(text)
    if (version) callback(version)
  }

  /** "1.0.1" as 101; a part that is no number makes it NaN, which is newer than nothing. */
  getVersionNumber(version: string): number {
    const digits = version.replaceAll('.', '')
    return /^\d*$/.test(digits) ? Number(digits) : NaN
  }

  playMusic(name: string, ending = 'mp3') {
    if (name) playSound(name, ending)
  }
}

export const tools = new Tools()
