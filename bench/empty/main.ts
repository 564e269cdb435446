/*
 * Mounts one button with Vue, the least that start-up is compared with.
 */
import { createApp, h } from 'vue'

createApp({ render: () => h('button', '登录') }).mount('#app')
