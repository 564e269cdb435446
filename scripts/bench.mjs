import { ensureChromium } from './chromium.mjs'
import { installPackages, must } from './install.mjs'

installPackages()
if (!ensureChromium()) process.exit(1)
must('npx', ['vite', 'build', '--logLevel', 'warn'])
must('npx', ['vite', 'build', '-c', 'e2e/gallery/vite.config.ts', '--logLevel', 'warn'])
must('npx', ['vite', 'build', 'bench/empty', '--outDir', '../../.cache/bench/empty', '--emptyOutDir', '--logLevel', 'warn'])
must('npx', ['tsx', 'bench/run.ts'])
