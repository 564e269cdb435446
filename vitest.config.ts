import { defineConfig, mergeConfig } from 'vitest/config'
import base from './vite.config.ts'

export default mergeConfig(base, defineConfig({
  test: {
    environment: 'happy-dom',
    include: ['{src,demo,build}/**/*.test.ts'],
    restoreMocks: true,
    // Its modules import their style sheets.
    server: { deps: { inline: ['vant'] } },
  },
}))
