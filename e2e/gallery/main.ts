import '@/styles/index.css'
import { type Component, createApp } from 'vue'
import { openPage } from '@/core/navigation'
import { touchByMouse } from '@/platform/mouse'
import { startPages } from '@/platform/pages'
import { quietFailures } from '@/services/failure'
import App from './App.vue'
import Gallery from './Gallery.vue'

// The app's pages are here too, as entries may open them.
const pages = import.meta.glob<Component>('../../src/pages/**/*.vue', { import: 'default' })

quietFailures()
touchByMouse()
startPages({
  load: route => route === 'pages/gallery' ? Promise.resolve(Gallery) : pages[`../../src/${route}.vue`]?.(),
  tabs: [],
  onLoadError() {},
}, 'pages/gallery')

createApp(App).mount('#app')

// Tests open pages by their names.
Object.assign(window, { openView: (name: string, data: object = {}) => openPage({ name, data }) })
