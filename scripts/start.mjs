import { installPackages, must } from './install.mjs'

installPackages()
must('npx', ['vite', 'build', '--logLevel', 'warn'])
must('npx', ['tsx', 'demo/main.ts', '--root', 'dist', ...process.argv.slice(2)])
