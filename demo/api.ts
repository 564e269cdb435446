/*
 * Answers one request with one JSON reply. `answerApi` settles the headers and the HTTP method,
 * then waits for `run`, which finds the session and either stores an upload or parses the form and
 * passes it to `call`. `call` tries the methods that need no session before those that do.
 * Refusals are thrown at any depth and turned into replies in one place, the `catch` of
 * `answerApi`.
 */
import { createHash } from 'node:crypto'
import type { IncomingMessage, ServerResponse } from 'node:http'
import { BadRequest, readBody, readFile } from './body'
import type { Fields } from './fields'
import type { OpenCall } from './method'
import { methods, openMethods } from './methods'
import { logCall } from './methods/oplogs'
import { LoggedOff, Refusal } from './refusal'
import { randomToken } from './state'

/**
 * `4 << 20` is 4 × 1,048,576 = 4,194,304; the limit for uploads works out at 20,971,520.
 */
const BODY_LIMIT = 4 << 20
const FILE_LIMIT = 20 << 20

const failure = { type: 'error', reqid: '', msg: '服务器内部错误' }

type ApiContext = Pick<OpenCall, 'state' | 'say' | 'push'>

/** Answers a call. Every call is a POST, with the method's name in the address and its data in one form field. */
export async function answerApi(req: IncomingMessage, res: ServerResponse, context: ApiContext) {
  // Set before anything can fail, so that pages from other origins can read error replies too.
  res.setHeader('Access-Control-Allow-Origin', '*')
  res.setHeader('Access-Control-Allow-Headers', '*')
  // A browser's preflight request must be answered before the check for POST, which would refuse
  // it with 405.
  if (req.method === 'OPTIONS') return void res.writeHead(204).end()

  try {
    if (req.method !== 'POST') throw new BadRequest(405, '只接受 POST 请求')
    const query = new URL(req.url ?? '', 'http://localhost').searchParams
    send(res, 200, await run(req, query, context))
  }
  catch (error) {
    if (error instanceof BadRequest) {
      // Don't wait for the rest of a body that is too large.
      res.setHeader('Connection', 'close')
      send(res, error.status, { type: 'error', reqid: '', msg: error.message })
    }
    else if (error instanceof Refusal) {
      // A refusal goes out with status 200: clients tell it from success by `type`. If `data` is
      // undefined, `JSON.stringify` leaves the field out.
      send(res, 200, { type: error.type, reqid: '', msg: error.message, data: error.data })
    }
    else {
      console.error(error)
      send(res, 500, failure)
    }
  }
}

async function run(req: IncomingMessage, query: URLSearchParams, context: ApiContext) {
  const { state } = context
  state.followClock()
  const name = query.get('___method') ?? ''
  const session = state.session(query.get('s'), query.get('tok'))
  if (name.toLowerCase() === 'fileupload') {
    // Checked before the body is read, so an upload without a session stores nothing.
    if (!session) throw new LoggedOff()
    const file = await readFile(req, FILE_LIMIT)
    const id = randomToken()
    state.files.set(id, file)
    // Pages show the name, and recognise by `md5` a file that they have already uploaded.
    const md5 = createHash('md5').update(file.content).digest('hex')
    return { url: `${origin(req)}/files/${id}`, filename: file.name, md5, size: file.content.length }
  }

  const data = postdata(await readBody(req, BODY_LIMIT))
  return { type: 'normal', reqid: randomToken(), msg: '', data: await call(name, { ...context, data, session }) }
}

async function call(name: string, call: OpenCall) {
  // Comes before the session check. Without a session, an unknown name therefore ends in
  // `LoggedOff`, not in the refusal below.
  const open = openMethods.get(name.toLowerCase())
  if (open) return open(call)
  const { session } = call
  if (!session) throw new LoggedOff()
  const method = methods.get(name.toLowerCase())
  if (!method) throw new Refusal(`未知方法 ${name}`)
  const signedIn = { ...call, session, company: session.company, operator: session.operator }
  const reply = await method(signedIn)
  // Reached only when the method succeeds; one that throws is not logged here.
  logCall(name.toLowerCase(), signedIn, reply)
  return reply
}

function postdata(body: Buffer): Fields {
  // A missing or empty field counts as no data, but `null`, a list or a bare number is refused
  // like broken JSON.
  const text = new URLSearchParams(body.toString('utf8')).get('__postdata')
  if (!text) return {}
  try {
    const data: unknown = JSON.parse(text)
    if (data && typeof data === 'object' && !Array.isArray(data)) return data as Fields
  }
  catch { /* refused below */ }
  throw new Refusal('提交的数据格式不正确')
}

function send(res: ServerResponse, status: number, body: object) {
  let content: string
  try {
    // Must happen before `writeHead`: once the status is sent, a failure could no longer become a
    // 500.
    content = JSON.stringify(body)
  }
  catch (error) {
    // Clients can store records with so many nested lists that they can be read, but not written.
    console.error(error)
    status = 500
    content = JSON.stringify(failure)
  }
  res.writeHead(status, { 'Content-Type': 'application/json; charset=utf-8', 'Cache-Control': 'no-store' })
  res.end(content)
}

function origin(req: IncomingMessage) {
  return `http://${req.headers.host ?? 'localhost'}`
}
