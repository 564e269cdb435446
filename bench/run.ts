import { fileURLToPath } from 'node:url'
import { startDemo } from '../demo/server'
import { measureBill } from './bill'
import { measureBoards } from './boards'
import { type Figure, withBrowser } from './browser'
import { measureBusiness } from './business'
import { measureList } from './list'
import { measureScan } from './scan'
import { measureSearch } from './search'
import { measureSignIn } from './signin'
import { measureOpening, measureStart } from './start'

const serve = (path: string) => startDemo({ port: 0, root: fileURLToPath(new URL(`../${path}`, import.meta.url)) })

const [app, empty, gallery] = await Promise.all([serve('dist'), serve('.cache/bench/empty'), serve('.cache/gallery')])

const figures = await withBrowser(async (open): Promise<Figure[]> => [
  ...await measureStart(open, app.url, empty.url),
  ...await measureOpening(open, app.url),
  ...await measureList(open, gallery.url),
  ...await measureSearch(open, gallery.url),
  ...await measureSignIn(open, app.url),
  ...await measureBill(open, gallery),
  ...await measureBusiness(open, app),
  ...await measureBoards(open, app.url),
])
figures.push(await measureScan(app.url))

for (const { name, value, limit, unit } of figures) {
  console.log(`${value <= limit ? 'ok  ' : 'OVER'} ${name}: ${value.toFixed(1)} ${unit} (at most ${limit})`)
}
await Promise.all([app, empty, gallery].map(served => served.close()))
process.exit(figures.some(({ value, limit }) => value > limit) ? 1 : 0)
