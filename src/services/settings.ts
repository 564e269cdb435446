import { getText, urlOf } from '@/platform/http'
import { textOf } from './textOf'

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
  /** Whom operators call for help until the service names somebody; may be empty. */
  servicePhone: string
  /** With what a new print box signs in at first. */
  printBox: { username: string, password: string }
}

/** What the settings file leaves out lies on the page's own origin. */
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
    servicePhone: textOf(given.servicePhone),
    printBox: { username: textOf(box?.username), password: textOf(box?.password) },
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
 * Reads the settings file once. Out of reach is not missing: the next call tries again, so that a
 * start without network never sends anything to the wrong server.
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
