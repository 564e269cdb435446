import { spawnSync } from 'node:child_process'

// The headless build starts and draws several times faster than the whole browser.
const names = ['chromium-headless-shell', 'chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable']

function onPath() {
  for (const name of names) {
    const { status, stdout } = spawnSync('sh', ['-c', `command -v ${name}`], { encoding: 'utf8' })
    if (status === 0) return stdout.trim()
  }
}

/** The browser that the tests drive: the one a setting names, else the system's. */
export function findChromium() {
  return process.env.TALLYFEN_CHROMIUM || onPath()
}

/** Installs Debian's Chromium where that is possible and allowed. */
export function ensureChromium() {
  const found = findChromium()
  if (found) return found
  const apt = spawnSync('sh', ['-c', 'command -v apt-get']).status === 0
  if (apt && process.getuid?.() === 0) {
    console.log('Installing Chromium for the browser tests ...')
    const env = { ...process.env, DEBIAN_FRONTEND: 'noninteractive' }
    spawnSync('apt-get', ['update', '-qq'], { stdio: 'inherit', env })
    for (const name of ['chromium-headless-shell', 'chromium']) {
      spawnSync('apt-get', ['install', '-y', '-qq', name, 'fonts-noto-cjk'], { stdio: ['ignore', 'ignore', 'inherit'], env })
      if (findChromium()) break
    }
  }
  return findChromium()
}
