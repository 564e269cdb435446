type Platform = 'android' | 'ios' | 'web'

export interface SystemInfo {
  platform: Platform
  /** Operating system name and version. */
  system: string
  /** The device's model name, as far as the browser tells it. */
  model: string
  brand: string
  pixelRatio: number
  screenWidth: number
  screenHeight: number
  windowWidth: number
  windowHeight: number
  statusBarHeight: number
}

interface UserAgentData {
  getHighEntropyValues(hints: string[]): Promise<{ model?: string }>
}

export function getPlatform(): Platform {
  const agent = navigator.userAgent
  if (/Android/i.test(agent)) return 'android'
  // A tablet that asks for desktop pages calls itself a Macintosh, but no Macintosh has a touch screen.
  if (/iPhone|iPad|iPod/.test(agent) || (/Macintosh/.test(agent) && navigator.maxTouchPoints > 1)) return 'ios'
  return 'web'
}

function describeDevice(platform: Platform, agent: string): Pick<SystemInfo, 'system' | 'model' | 'brand'> {
  if (platform === 'android') {
    const [, version = '', model = ''] = /Android ([\d.]+);(?: [a-z]{2}-[a-z]{2};)? ?([^;)]*?)(?: Build\/[^;)]*)?[;)]/i.exec(agent) ?? []
    return { system: `Android ${version}`.trim(), model, brand: '' }
  }
  if (platform === 'ios') {
    const version = /OS (\d+(?:_\d+)*) like/.exec(agent)?.[1]?.replaceAll('_', '.') ?? ''
    return { system: `iOS ${version}`.trim(), model: /iPhone|iPad|iPod/.exec(agent)?.[0] ?? 'iPad', brand: 'Apple' }
  }
  return { system: /\(([^;)]*)/.exec(agent)?.[1] ?? '', model: '', brand: '' }
}

/** On the home screen the app also draws behind the status bar; in a browser tab there is none. */
function measureStatusBar(): number {
  const probe = document.createElement('div')
  probe.style.cssText = 'position:fixed;visibility:hidden;padding-top:env(safe-area-inset-top,0px)'
  document.documentElement.append(probe)
  const height = parseFloat(getComputedStyle(probe).paddingTop) || 0
  probe.remove()
  return height
}

export function getSystemInfo(): SystemInfo {
  const platform = getPlatform()
  return {
    platform,
    ...describeDevice(platform, navigator.userAgent),
    pixelRatio: window.devicePixelRatio || 1,
    screenWidth: window.screen.width,
    screenHeight: window.screen.height,
    windowWidth: window.innerWidth,
    windowHeight: window.innerHeight,
    statusBarHeight: measureStatusBar(),
  }
}

/** The model name as the browser gives it on request. */
export async function askModel(): Promise<string> {
  const { userAgentData } = navigator as Navigator & { userAgentData?: UserAgentData }
  try {
    return (await userAgentData?.getHighEntropyValues(['model']))?.model ?? ''
  }
  catch {
    return ''
  }
}

/** Layout units in whole pixels. 750 units span the app; the root font size is a hundred of them. */
export function unitsToPixels(units: number): number {
  const pixelsPerUnit = parseFloat(getComputedStyle(document.documentElement).fontSize) / 100
  const pixels = Math.floor(Math.abs(units) * pixelsPerUnit + 0.0001)
  return units === 0 ? 0 : Math.sign(units) * Math.max(pixels, 1)
}
