import { fileURLToPath } from 'node:url'
import { defineConfig, mergeConfig } from 'vite'
import product from '../../vite.config.ts'

const path = (relative: string) => fileURLToPath(new URL(relative, import.meta.url))

/** Every control in its states, with the product's own plugins but outside its build. */
export default mergeConfig(product, defineConfig({
  root: path('.'),
  publicDir: path('../../public'),
  cacheDir: path('../../.cache/gallery-dev'),
  build: { outDir: path('../../.cache/gallery'), emptyOutDir: true },
}))
