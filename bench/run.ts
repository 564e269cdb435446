import { fileURLToPath } from 'node:url'
import { startDemo } from '../demo/server'
import { type Figure, withBrowser } from './browser'
import { measureOpening, measureStart } from './start'

const folder = (path: string) => fileURLToPath(new URL(`../${path}`, import.meta.url))

const app = await startDemo({ port: 0, root: folder('dist') })
const empty = await startDemo({ port: 0, root: folder('.cache/bench/empty') })

const figures = await withBrowser(async (open): Promise<Figure[]> => [
  ...await measureStart(open, app.url, empty.url),
  ...await measureOpening(open, app.url),
])

for (const { name, value, limit, unit } of figures) {
  console.log(`${value <= limit ? 'ok  ' : 'OVER'} ${name}: ${value.toFixed(1)} ${unit} (at most ${limit})`)
}
await Promise.all([app.close(), empty.close()])
process.exit(figures.some(({ value, limit }) => value > limit) ? 1 : 0)
