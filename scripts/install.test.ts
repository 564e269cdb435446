// @vitest-environment node
import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { cpSync, mkdirSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'

let folder: string
/**
 * The npm below adds a word as it begins and when it ends after an interrupt, so the log shows how
 * often and in what order that happened.
 */
const log = () => readFileSync(join(folder, 'log'), 'utf8')

/** Installs one package. Interrupted, it takes a moment to end, like the real one. */
const npm = `
const fs = require('node:fs')
const log = text => fs.appendFileSync('log', text)
process.on('SIGINT', () => setTimeout(() => { log('ended '); process.exit(1) }, 300))
log('begun ')
if (process.env.SLOW) setInterval(() => {}, 1000)
else {
  fs.mkdirSync('node_modules/vue', { recursive: true })
  fs.writeFileSync('node_modules/vue/package.json', '{}')
  fs.writeFileSync('node_modules/.package-lock.json', '{ "packages": { "node_modules/vue": {} } }')
}`

function install(env = {}) {
  const args = ['--input-type=module', '-e', 'await (await import("./scripts/install.mjs")).installPackages()']
  // A process group of its own gets Ctrl-C as a whole, as on a terminal.
  return spawn(process.execPath, args, { cwd: folder, detached: true, env: { ...process.env, npm_execpath: join(folder, 'npm-cli.js'), ...env } })
}

beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), 'tallyfen-install-'))
  mkdirSync(join(folder, 'scripts'))
  // The script takes its root from its own place, so this copy installs into the temporary folder.
  cpSync(fileURLToPath(new URL('install.mjs', import.meta.url)), join(folder, 'scripts/install.mjs'))
  writeFileSync(join(folder, 'npm-cli.js'), npm)
  writeFileSync(join(folder, 'package-lock.json'), '{}')
  writeFileSync(join(folder, 'log'), '')
})

afterEach(() => rmSync(folder, { recursive: true }))

it('installs once, and again when packages are missing', async () => {
  await once(install(), 'close')
  // Finds the stamp equal to the lock file and the listed package in place, so npm doesn't run.
  await once(install(), 'close')
  expect(log()).toBe('begun ')
  // The stamp still matches. Only the missing package.json of a listed package calls for npm now.
  rmSync(join(folder, 'node_modules/vue'), { recursive: true })
  await once(install(), 'close')
  expect(log()).toBe('begun begun ')
})

it('ends after Ctrl-C only once npm has, and the next start installs', async () => {
  const first = install({ SLOW: 1 })
  // The npm writes this after setting its SIGINT handler, so the signal can't come too early.
  await vi.waitFor(() => expect(log()).toBe('begun '))
  process.kill(-first.pid!, 'SIGINT')
  // Not 'close', which would also wait for the npm that shares the output, and so hide a script
  // that ended before it.
  await once(first, 'exit')
  expect(log()).toBe('begun ended ')
  // The interrupted run left neither a package list nor a stamp.
  await once(install(), 'close')
  expect(log()).toBe('begun ended begun ')
})
