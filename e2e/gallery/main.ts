import '@/styles/index.css'
import { createApp } from 'vue'
import { touchByMouse } from '@/platform/mouse'
import { startPages } from '@/platform/pages'
import App from './App.vue'
import Gallery from './Gallery.vue'

touchByMouse()
startPages({
  load: () => Promise.resolve(Gallery),
  tabs: [],
  onLoadError() {},
}, 'pages/gallery')

createApp(App).mount('#app')
