/**
 * Draws the app's images from the SVG files beside it: `npx tsx build/pictures/draw.ts`, after a change to one.
 * Needs Chromium and pngquant; the images themselves are in git.
 */
import { execFileSync } from 'node:child_process'
import { mkdirSync, readFileSync } from 'node:fs'
import { dirname, join } from 'node:path'
import { fileURLToPath } from 'node:url'
import { chromium } from '@playwright/test'
import { findChromium } from '../../scripts/chromium.mjs'

const sources = dirname(fileURLToPath(import.meta.url))
const target = join(sources, '../../public/static')

const plain = '--line: #999; --tint: none; --paper: none'
const selected = '--line: #c3a25d; --tint: #ecdfc2; --paper: #f7f7f7'

/** Image, its source, its width in pixels (three to a layout pixel), and the colours of a tab's state. */
const images: [name: string, source: string, width: number, style?: string][] = [
  ['logo', 'logo', 420],
  ['logo_bottom', 'logo-bottom', 1125],
  ['login', 'login', 192],
  ['tab_icon', 'tab-center', 150],
  ['bluetooch', 'bluetooch', 240],
  ['img/defaultimg', 'defaultimg', 240],
  ['img/addlogo', 'addlogo', 186],
  ['img/addpicture', 'addpicture', 186],
  ['img/fontsimage/delete', 'delete', 60],
  ['img/sort/add', 'sort-add', 60],
  ['img/sort/del', 'sort-del', 60],
  ['img/tabbar/center', 'tab-center', 150],
  ...['home', 'boss', 'data', 'me'].flatMap((tab): typeof images => [
    [`img/tabbar/${tab}`, `tab-${tab}`, 81, plain],
    [`img/tabbar/${tab}active`, `tab-${tab}`, 81, selected],
  ]),
  ...['sale', 'buy', 'receipt', 'ware', 'shop', 'user'].map((entry): typeof images[number] =>
    [`img/home/${entry}`, `home-${entry}`, 168]),
  ['app/icon-192', 'app-icon', 192],
  ['app/icon-512', 'app-icon', 512],
  ['app/icon-maskable-512', 'app-icon-maskable', 512],
  ['app/apple-touch-icon', 'app-icon-full', 180],
]

const browser = await chromium.launch({ executablePath: findChromium() })
const page = await browser.newPage()
for (const [name, source, width, style = ''] of images) {
  const svg = readFileSync(join(sources, `${source}.svg`), 'utf8')
  await page.setContent(`<style>body { margin: 0 } svg { display: block; width: ${width}px; ${style} }</style>${svg}`)
  const png = await page.locator('svg').screenshot({ omitBackground: true })
  const file = join(target, `${name}.png`)
  mkdirSync(dirname(file), { recursive: true })
  execFileSync('pngquant', ['--force', '--strip', '--speed', '1', '--quality', '70-95', '--output', file, '-'], { input: png })
}
await browser.close()
