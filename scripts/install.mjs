// Each npm script first installs what it needs, so that one command is enough on a fresh machine.
import { spawnSync } from 'node:child_process'
import { existsSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'

export const root = fileURLToPath(new URL('..', import.meta.url))

/** Runs a command. If it fails, this process ends with its status. */
export function must(command, args) {
  const { status } = spawnSync(command, args, { cwd: root, stdio: 'inherit' })
  if (status !== 0) process.exit(status ?? 1)
}

/** Installs the packages, unless those of the present lock file are installed already. */
export function installPackages() {
  const lock = readFileSync(`${root}/package-lock.json`, 'utf8')
  const stamp = `${root}/node_modules/.tallyfen-lock`
  if (existsSync(stamp) && readFileSync(stamp, 'utf8') === lock) return
  must('npm', ['ci', '--no-audit', '--no-fund'])
  mkdirSync(`${root}/node_modules`, { recursive: true })
  writeFileSync(stamp, lock)
}
