import './styles/index.css'
import { type Component, createApp, watch } from 'vue'
import App from './App.vue'
import { DeviceInfo } from './core/device'
import { openPage } from './core/navigation'
import { showWholePictures } from './core/pictures'
import { manifest } from './manifest'
import Login from './pages/user/login.vue'
import { selectOnEntry } from './platform/fieldEntry'
import { touchByMouse } from './platform/mouse'
import { lockOrientation } from './platform/orientation'
import { preloadPages, startPages, topPage } from './platform/pages'
import { writeStored } from './platform/storage'
import { getSystemInfo } from './platform/system'
import { explainMissingPage } from './platform/version'
import { quietFailures } from './services/failure'

const known = new Set(manifest.pages)

function load(route: string): Promise<Component> | undefined {
  if (route === manifest.entry) return Promise.resolve(Login)
  if (!known.has(route)) return undefined
  return import('./pages').then(({ pageFiles }) => pageFiles[`./${route}.vue`]!()).then(page => page.default)
}

quietFailures()

writeStored('update_status', false)
DeviceInfo.setSystemInfo(getSystemInfo())
lockOrientation('portrait-primary')

startPages({
  load,
  tabs: manifest.tabBar.map(item => item.page),
  onLoadError: explainMissingPage,
}, manifest.entry)

touchByMouse()
selectOnEntry()
showWholePictures()
// Safari shows `:active` styles only when the page listens to touch events.
document.addEventListener('touchstart', () => {}, { passive: true })

createApp(App).mount('#app')

// For the browser's console: opens any page by its name, also one that no menu leads to yet.
if (import.meta.env.DEV) Object.assign(window, { openView: (name: string, data: object = {}) => openPage({ name, data }) })

// Fetches further pages ahead, and tries again when the network is back. First come the two pages that the login
// page opens. All others wait until the home tab has drawn its figures.
let preload = () => void preloadPages(['pages/user/register', manifest.tabBar[0]!.page])
window.addEventListener('load', () => setTimeout(preload, 200))
watch(() => topPage()?.tab === true, () => {
  preload = () => void preloadPages(manifest.pages, 300)
  setTimeout(preload, 2000)
}, { once: true })
window.addEventListener('online', () => preload())
