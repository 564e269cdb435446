/*
 * Runs the measures one after another against three local servers and exits with 1 if a figure
 * exceeds its limit. The rounds of a measure record the machine's pace, and reading it clears the
 * samples, so each report has to follow its own measure before the next begins.
 */
import { fileURLToPath } from 'node:url'
import { startDemo } from '../demo/server'
import { measureBill } from './bill'
import { measureBoards } from './boards'
import { type Figure, type Open, withBrowser } from './browser'
import { measureBusiness } from './business'
import { measureList } from './list'
import { readPace } from './pace'
import { measureScan } from './scan'
import { measureSearch } from './search'
import { measureSignIn } from './signin'
import { measureOpening, measureStart } from './start'

/**
 * Port 0 lets the system choose a free port for each server.
 */
const serve = (path: string) => startDemo({ port: 0, root: fileURLToPath(new URL(`../${path}`, import.meta.url)) })

const [app, empty, gallery] = await Promise.all([serve('dist'), serve('.cache/bench/empty'), serve('.cache/gallery')])

let over = false

/** Limits in milliseconds grow with the time that this machine takes for a fixed piece of work. */
function report(figures: Figure[]) {
  const pace = readPace()
  for (const { name, value, limit, unit } of figures) {
    // At a pace of 1.5 a limit of 300 ms becomes 450; sizes and ratios keep theirs.
    const factor = unit === 'ms' ? pace : 1
    const isOver = value > limit * factor
    // Once true it stays so, whatever later figures say.
    over ||= isOver
    console.log(`${isOver ? 'OVER' : 'ok  '} ${name}: ${value.toFixed(1)} ${unit} (at most ${limit}${factor > 1 ? ` × ${factor.toFixed(2)}, as this machine is slower` : ''})`)
  }
}

const measures: ((open: Open) => Promise<Figure[]>)[] = [
  open => measureStart(open, app.url, empty.url),
  open => measureOpening(open, app.url),
  open => measureList(open, gallery.url),
  open => measureSearch(open, gallery.url),
  open => measureSignIn(open, app.url),
  open => measureBill(open, gallery),
  open => measureBusiness(open, app),
  open => measureBoards(open, app.url),
]
for (const measure of measures) report(await withBrowser(measure))
// Starts its own browser, with a film as camera.
report([await measureScan(app.url)])

await Promise.all([app, empty, gallery].map(served => served.close()))
process.exit(over ? 1 : 0)
