import { defineConfig, mergeConfig } from 'vitest/config'
import { workers } from './scripts/workers.ts'
import base from './vite.config.ts'

export default mergeConfig(base, defineConfig({
  test: {
    environment: 'happy-dom',
    // A context of its own for each file costs a quarter of a process of its own.
    pool: 'vmForks',
    // A single worker would run all files in one context, where they share their modules' state and stand-ins.
    maxWorkers: Math.max(2, workers),
    setupFiles: 'build/unit-tests.ts',
    // What hangs ends by these; they are no measure of speed, which depends on what else the machine does.
    testTimeout: 120_000,
    hookTimeout: 120_000,
    include: ['{src,demo,build,scripts}/**/*.test.ts'],
    restoreMocks: true,
    // Its modules import their style sheets.
    server: { deps: { inline: ['vant'] } },
  },
}))
