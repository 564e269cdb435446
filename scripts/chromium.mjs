import { spawnSync } from 'node:child_process'

/** The headless build starts and draws several times faster, but has neither camera nor microphone. */
const headless = ['chromium-headless-shell']
const whole = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable']

function find(names) {
  if (process.env.TALLYFEN_CHROMIUM) return process.env.TALLYFEN_CHROMIUM
  for (const name of names) {
    const { status, stdout } = spawnSync('sh', ['-c', `command -v ${name}`], { encoding: 'utf8' })
    if (status === 0) return stdout.trim()
  }
}

/** The browser for tests without camera or microphone: the one named in TALLYFEN_CHROMIUM, else the fastest one. */
export const findChromium = () => find([...headless, ...whole])

/** The browser for tests with a camera or microphone. */
export const findWholeChromium = () => find(whole)

/** Installs missing Chromium packages on Debian, if this user may. False if there is no whole browser in the end. */
export function ensureChromium() {
  const missing = [['chromium', whole], ['chromium-headless-shell', headless]].filter(([, names]) => !find(names)).map(([name]) => name)
  const apt = spawnSync('sh', ['-c', 'command -v apt-get']).status === 0
  if (missing.length && apt && process.getuid?.() === 0) {
    console.log(`Installing ${missing.join(' and ')} for the browser tests ...`)
    const env = { ...process.env, DEBIAN_FRONTEND: 'noninteractive' }
    spawnSync('apt-get', ['update', '-qq'], { stdio: 'inherit', env })
    for (const name of missing) {
      spawnSync('apt-get', ['install', '-y', '-qq', name, 'fonts-noto-cjk'], { stdio: ['ignore', 'ignore', 'inherit'], env })
    }
  }
  // The whole browser does all that the headless one does.
  if (findWholeChromium()) return true
  console.log('Missing: the whole Chromium, not only its headless shell (install it, or name it in TALLYFEN_CHROMIUM).')
  return false
}
