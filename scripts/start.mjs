/*
 * Installs the packages, builds the app and starts the demo with it.
 */
import { installPackages, must } from './install.mjs'

await installPackages()
await must('vite', ['build', '--logLevel', 'warn'])
await must('tsx', ['demo/main.ts', '--root', 'dist', ...process.argv.slice(2)])
