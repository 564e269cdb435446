import { getText, urlOf } from '@/platform/http'
import { textOrEmpty } from './textOrEmpty'

interface Settings {
  /** The service endpoint. */
  service: string
  /** Base address of the print server: print links add "/print/" and a kind. */
  print: string
  /** The message socket server. */
  socket: string
  /** The file that names the latest published version. */
  version: string
  /** The picture beside a shared link to the online shop. */
  sharePicture: string
  /** The number that operators call for help until the service gives another one; may be empty. */
  servicePhone: string
  /** The login with which a new print box comes. */
  printBox: { username: string, password: string }
}

/** Addresses that the settings file doesn't name are on the page's own origin. */
let settings: Settings = settingsFrom({})
let loading: Promise<void> | undefined

function settingsFrom(file: unknown): Settings {
  const given = (file ?? {}) as Partial<Record<keyof Settings, unknown>>
  const address = (key: keyof Settings, ownPath: string) => {
    const text = given[key]
    const own = new URL(ownPath, location.origin).href
    return (typeof text === 'string' && text && urlOf(text, own)?.href) || own
  }
  const box = given.printBox as Record<string, unknown> | null | undefined
  return {
    service: address('service', '/api.qx'),
    print: address('print', '/').replace(/\/+$/, ''),
    socket: address('socket', '/'),
    version: address('version', '/version.txt'),
    sharePicture: address('sharePicture', '/static/logo.png'),
    servicePhone: textOrEmpty(given.servicePhone),
    printBox: { username: textOrEmpty(box?.username), password: textOrEmpty(box?.password) },
  }
}

async function readFile() {
  const { status, text } = await getText(new URL(`${import.meta.env.BASE_URL}settings.json`, document.baseURI).href)
  if (status >= 500) throw new Error(`settings.json: ${status}`)
  try {
    if (status === 200) settings = settingsFrom(JSON.parse(text))
  }
  catch {
    console.error('settings.json is no valid JSON: using the addresses of this page')
  }
}

/**
 * Reads the settings file once. If it can't be reached, that doesn't mean that there is none: the next call tries
 * again, so that a start without network never sends anything to the wrong server.
 */
export function loadSettings(): Promise<void> {
  loading ??= readFile().catch((error: unknown) => {
    loading = undefined
    throw error
  })
  return loading
}

export function getSettings(): Settings {
  return settings
}
