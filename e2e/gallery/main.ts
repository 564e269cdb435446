import '@/styles/index.css'
import { type Component, createApp } from 'vue'
import { touchByMouse } from '@/platform/mouse'
import { startPages } from '@/platform/pages'
import App from './App.vue'
import Gallery from './Gallery.vue'

// Entries may open the app's own pages.
const pages = import.meta.glob<Component>('../../src/pages/**/*.vue', { import: 'default' })

touchByMouse()
startPages({
  load: route => route === 'pages/gallery' ? Promise.resolve(Gallery) : pages[`../../src/${route}.vue`]?.(),
  tabs: [],
  onLoadError() {},
}, 'pages/gallery')

createApp(App).mount('#app')
