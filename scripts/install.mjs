// Each npm script first installs what it needs, so that one command is enough on a fresh machine.
import { spawn } from 'node:child_process'
import { existsSync, readFileSync, writeFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'

export const root = fileURLToPath(new URL('..', import.meta.url))

/**
 * Runs a command. If it fails, this process ends with its status. After Ctrl-C this process ends only once the command
 * has: npm takes a while to end, and would remove the packages under the next start.
 */
function run(command, args) {
  return new Promise((resolve) => {
    let stopped = false
    const stop = () => stopped = true
    process.on('SIGINT', stop)
    const child = spawn(command, args, { cwd: root, stdio: 'inherit' })
    child.on('error', ({ message }) => console.error(message))
    child.on('close', (status) => {
      process.off('SIGINT', stop)
      if (stopped) process.kill(process.pid, 'SIGINT')
      else if (status !== 0) process.exit(status ?? 1)
      else resolve()
    })
  })
}

/** The file of a package's own program. Node runs it: by its name alone, Windows doesn't find it. */
export function program(name, from = name) {
  const folder = `${root}/node_modules/${from}`
  const { bin } = JSON.parse(readFileSync(`${folder}/package.json`, 'utf8'))
  return `${folder}/${typeof bin === 'string' ? bin : bin[name]}`
}

/** Runs a package's own program. If it fails, this process ends with its status. */
export const must = (name, args) => run(process.execPath, [program(name), ...args])

const read = file => existsSync(file) ? readFileSync(file, 'utf8') : ''

/** Installs the packages, unless those of the present lock file are installed already. */
export async function installPackages() {
  const lock = readFileSync(`${root}/package-lock.json`, 'utf8')
  const stamp = `${root}/node_modules/.tallyfen-lock`
  // npm lists here what it has installed. Some of it may be gone since.
  const { packages } = JSON.parse(read(`${root}/node_modules/.package-lock.json`) || '{}')
  const complete = packages && Object.keys(packages).every(path => existsSync(`${root}/${path}/package.json`))
  if (complete && read(stamp) === lock) return
  const npm = process.env.npm_execpath
  const args = ['ci', '--no-audit', '--no-fund']
  await (npm?.endsWith('npm-cli.js') ? run(process.execPath, [npm, ...args]) : run('npm', args))
  writeFileSync(stamp, lock)
}
