import type { IncomingMessage, ServerResponse } from 'node:http'
import { templateOf } from '../records/printtemplates'
import { Refusal } from '../refusal'
import type { PrintTask, State } from '../state'
import { documentOf } from './document'
import { escaped, pictureOf, type Page } from './drawing'
import { drawSheets } from './sheet'
import { drawSlip } from './slip'

const pixels = (millimetres: number) => Math.round(millimetres / 25.4 * 96)
const millimetres = (pixels: number) => `${(pixels / 96 * 25.4).toFixed(1)}mm`

/** The height of a sheet in mm, by type of paper: A4, a half and a third of it. */
const sheets: Record<number, number> = { 1: 297, 2: 148.5, 3: 99 }
/** The width of a roll in mm, by type of paper. */
const rolls: Record<number, number> = { 4: 80, 5: 58 }

function draw(task: PrintTask, state: State) {
  const document = documentOf(task, state)
  const { structure, session } = task
  const papertype = Number(templateOf(session.company, Number(structure.code))?.papertype)
  const pages = structure.isPos
    ? drawSlip(document, pixels(rolls[papertype] ?? rolls[4]!))
    : drawSheets(document, pixels(210), pixels(sheets[papertype] ?? sheets[1]!))
  return { title: document.title, pages }
}

/** Answers the link to a print: with a picture where one is to be shown, else with a page to read or print. */
export function answerPrint(req: IncomingMessage, res: ServerResponse, state: State) {
  const token = new URL(req.url ?? '', 'http://localhost').searchParams.get('accesstoken') ?? ''
  const task = state.printtasks.get(token)
  res.setHeader('Cache-Control', 'no-store')
  // The address may hold a session, so other sites must not see it. The texts come from operators, so no scripts may run.
  res.setHeader('Referrer-Policy', 'no-referrer')
  res.setHeader('Content-Security-Policy', `default-src 'none'; style-src 'unsafe-inline'; img-src data:`)
  try {
    if (!task) throw new Refusal('链接已失效')
    const { title, pages } = draw(task, state)
    const isPicture = task.structure.type === 'image' && !req.headers.accept?.includes('text/html')
    // Written before the answer begins: what is too long for a text can then still be answered with an error.
    const content = isPicture ? pictureOf(pages) : page(title, pages)
    res.writeHead(200, { 'Content-Type': `${isPicture ? 'image/svg+xml' : 'text/html'}; charset=utf-8` }).end(content)
  }
  catch (error) {
    if (!(error instanceof Refusal)) console.error(error)
    const message = error instanceof Refusal ? error.message : '服务器内部错误'
    res.writeHead(task ? 500 : 404, { 'Content-Type': 'text/html; charset=utf-8' }).end(frame(message, '', `<p>${escaped(message)}</p>`))
  }
}

function page(title: string, pages: Page[]) {
  const { width, height } = pages[0]!
  const paper = `@page{size:${millimetres(width)} ${millimetres(height)};margin:0}`
  return frame(title, paper, pages.map(drawn => pictureOf([drawn], `role="img" aria-label="${escaped(title)}"`)).join(''))
}

const frame = (title: string, styles: string, content: string) => `<!doctype html>
<html lang="zh-CN"><meta charset="utf-8"><meta name="viewport" content="width=device-width,initial-scale=1"><title>${escaped(title)}</title>
<style>${styles}body{margin:0;background:#dcdcdc}p{padding:25vh 1em;text-align:center;font:1.1em sans-serif}
svg{display:block;max-width:100%;height:auto;margin:0 auto 12px}@media print{body{background:none}svg{margin:0}svg+svg{break-before:page}}</style>
${content}</html>`
