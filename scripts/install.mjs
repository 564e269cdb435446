// One command must do on a fresh machine: what runs the project first installs what it needs.
import { spawnSync } from 'node:child_process'
import { existsSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'

export const root = fileURLToPath(new URL('..', import.meta.url))

/** Runs a command, and ends with it where it fails. */
export function must(command, args) {
  const { status } = spawnSync(command, args, { cwd: root, stdio: 'inherit' })
  if (status !== 0) process.exit(status ?? 1)
}

/** Installs the packages when there are none yet, or others than the lock file names. */
export function installPackages() {
  const lock = readFileSync(`${root}/package-lock.json`, 'utf8')
  const stamp = `${root}/node_modules/.tallyfen-lock`
  if (existsSync(stamp) && readFileSync(stamp, 'utf8') === lock) return
  must('npm', ['ci', '--no-audit', '--no-fund'])
  mkdirSync(`${root}/node_modules`, { recursive: true })
  writeFileSync(stamp, lock)
}
