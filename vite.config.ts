/*
 * Sets up Vite for the Vue app, with components from src/components and Vant resolved without
 * imports by hand. The Vitest config merges this one, so the alias and the plugins apply to unit
 * tests too.
 */
import { fileURLToPath } from 'node:url'
import { VantResolver } from '@vant/auto-import-resolver'
import vue from '@vitejs/plugin-vue'
import Components from 'unplugin-vue-components/vite'
import { defineConfig } from 'vite'
import { compileWhileLoading } from './build/compile-while-loading.ts'
import { demoService } from './build/demo-service.ts'
import { glyphs } from './build/glyphs.ts'

/**
 * Taken from this file's own place, so the directory a command starts in doesn't matter.
 */
const src = fileURLToPath(new URL('./src', import.meta.url))

export default defineConfig({
  resolve: { alias: { '@': src } },
  plugins: [
    vue(),
    Components({
      dirs: [`${src}/components`],
      dts: `${src}/components.d.ts`,
      resolvers: [VantResolver()],
    }),
    glyphs(),
    compileWhileLoading(),
    demoService(),
  ],
  // Found only when a page opens, it would reload the app under development.
  optimizeDeps: { include: ['vant', 'vant/es'] },
  server: { watch: { ignored: ['**/.cache/**', '**/dist/**', '**/e2e/*.ts', '**/*.test.ts'] } },
  build: { target: 'es2022', assetsInlineLimit: 0, chunkSizeWarningLimit: 800 },
})
