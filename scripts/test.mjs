// Everything that must hold before a change lands: types, style, unit tests and browser tests.
import { spawn } from 'node:child_process'
import { mkdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { installPackages, program, root } from './install.mjs'
import { ensureChromium } from './chromium.mjs'

const out = `${root}/.cache/test`
const started = Date.now()

/** Runs a step, and prints its output only at the end: several steps run at the same time. */
function step(name, file, args, env = {}) {
  return new Promise((resolve) => {
    const begun = Date.now()
    let said = ''
    const child = spawn(process.execPath, [file, ...args], { cwd: root, env: { ...process.env, FORCE_COLOR: '0', ...env } })
    child.stdout.on('data', text => said += text)
    child.stderr.on('data', text => said += text)
    child.on('error', error => said += error.message)
    child.on('close', (status) => {
      const ok = status === 0
      console.log(`${ok ? 'ok    ' : 'FAILED'} ${name} (${((Date.now() - begun) / 1000).toFixed(1)} s)`)
      if (!ok) console.log(said)
      resolve({ name, ok })
    })
  })
}

function report(file, count) {
  try {
    return count(JSON.parse(readFileSync(`${out}/${file}`, 'utf8')))
  }
  catch {
    return { passed: 0, failed: 0 }
  }
}

await installPackages()
rmSync(out, { recursive: true, force: true })
mkdirSync(out, { recursive: true })

async function checkSources() {
  return [
    await step('types', program('vue-tsc'), ['--noEmit']),
    await step('types of the demo service and tests', program('tsc', 'typescript'), ['--noEmit', '-p', 'tsconfig.node.json']),
    await step('lint', program('eslint'), ['.', '--max-warnings', '0', '--cache', '--cache-location', '.cache/eslint']),
  ]
}

async function runTests() {
  return [
    await step('unit tests', program('vitest'), ['run', '--reporter=dot', '--reporter=json', `--outputFile.json=${out}/unit.json`]),
    chromium
      ? await step('browser tests', program('playwright', '@playwright/test'), ['test'], { PLAYWRIGHT_JSON_OUTPUT_NAME: `${out}/browser.json` })
      : { name: 'browser tests', ok: false },
  ]
}

// The build writes the types of the components, which the type check needs.
const building = Promise.all([
  step('build', program('vite'), ['build', '--logLevel', 'warn']),
  step('build of the gallery', program('vite'), ['build', '-c', 'e2e/gallery/vite.config.ts', '--logLevel', 'warn']),
])
const chromium = ensureChromium()
const builds = await building
// The checks of the sources keep one core busy, the tests all others.
const checks = (await Promise.all([checkSources(), runTests()])).flat()

const unit = report('unit.json', r => ({ passed: r.numPassedTests, failed: r.numFailedTests }))
const browser = report('browser.json', r => ({ passed: r.stats.expected, failed: r.stats.unexpected + r.stats.flaky }))
const steps = [...builds, ...checks]
const broken = steps.filter(({ ok }) => !ok).length
const passed = unit.passed + browser.passed
// A step that broke without a failed test of its own (types, lint, a crash) counts as one.
const failed = Math.max(unit.failed + browser.failed, broken)
const summary = `${passed} passed, ${failed} failed`
writeFileSync(`${out}/summary.txt`, `${summary}\n`)
console.log(`\n${summary} in ${Math.round((Date.now() - started) / 1000)} s`)
process.exitCode = broken ? 1 : 0
