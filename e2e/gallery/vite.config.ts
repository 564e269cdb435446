import { fileURLToPath } from 'node:url'
import { defineConfig, mergeConfig } from 'vite'
import app from '../../vite.config.ts'

const path = (relative: string) => fileURLToPath(new URL(relative, import.meta.url))

/** Builds the gallery with the plugins of the app, but apart from it. */
export default mergeConfig(app, defineConfig({
  root: path('.'),
  publicDir: path('../../public'),
  cacheDir: path('../../.cache/gallery-dev'),
  build: { outDir: path('../../.cache/gallery'), emptyOutDir: true },
}))
