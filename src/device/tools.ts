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

/** Only an app that wraps these pages can have this plugin: push messages on the web would need a service of their own. */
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

/** What pages ask of the device. If the plugin for an operation is missing, nothing happens, and nothing calls back. */
class Tools {
  /** Gives every scanned code to the callback until the returned function is called. */
  initScan(callback: Callback<string>): () => void {
    return readCodes(callback)
  }

  /** Switches the scanner off, unless another page still uses it. End your own `initScan` before. */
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

  /** Calls back with a message for the operator, if there is one. */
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

  /** "1.0.1" gives 101. A version with letters gives NaN, which is never newer than another one. */
  getVersionNumber(version: string): number {
    const digits = version.replaceAll('.', '')
    return /^\d*$/.test(digits) ? Number(digits) : NaN
  }

  playMusic(name: string, ending = 'mp3') {
    if (name) playSound(name, ending)
  }
}

export const tools = new Tools()
