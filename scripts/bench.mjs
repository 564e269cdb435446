/*
 * Installs the packages, insists on a whole Chromium, builds the app, the gallery and an empty
 * page in turn, then runs the benchmark.
 */
import { ensureChromium } from './chromium.mjs'
import { installPackages, must } from './install.mjs'

await installPackages()
if (!ensureChromium()) process.exit(1)
await must('vite', ['build', '--logLevel', 'warn'])
await must('vite', ['build', '-c', 'e2e/gallery/vite.config.ts', '--logLevel', 'warn'])
await must('vite', ['build', 'bench/empty', '--outDir', '../../.cache/bench/empty', '--emptyOutDir', '--logLevel', 'warn'])
await must('tsx', ['bench/run.ts'])
