import { createServer, type IncomingMessage, type Server as HttpServer, type ServerResponse } from 'node:http'
import type { AddressInfo } from 'node:net'
import { answerApi } from './api'
import { staticFiles } from './files'
import { MessageServer } from './message-server'
import { answerPrint } from './print/server'
import type { Company } from './records/company'
import type { NoticeType } from './records/messages'
import { addLatestNotice } from './start/notify'
import { STARTING_PROFILE } from './start/wholesaler'
import { State } from './state'
import release from '../package.json' with { type: 'json' }

interface DemoOptions {
  /** The clock; tests set their own. */
  now?: () => Date
  /** Shows text messages that would go to a phone, and the like; on the console unless given. */
  say?: (text: string) => void
}

export interface Demo {
  /** Answers requests to the service, and hands all others to `next`. */
  handle(req: IncomingMessage, res: ServerResponse, next?: () => void): void
  /** Puts the message server's socket on the same port. */
  attach(server: HttpServer): void
  /** Goes back to the starting data and ends every session. */
  reset(): void
  /** Sends a new notice of this kind to the phones of the starting company. */
  notify(msgtype: NoticeType): void
  readonly state: State
  /** The starting company, which the demo account belongs to. */
  readonly company: Company
  close(): Promise<void>
}

/**
 * The machine's clock, with the calendar of the company, which is in China, unless `TZ` names another time zone. The machine
 * itself may keep UTC, as containers do: there, a shop would see yesterday's sales until eight in the morning.
 */
function companyClock() {
  process.env.TZ ||= 'Asia/Shanghai'
  return () => new Date()
}

export function createDemo({ now = companyClock(), say = console.log }: DemoOptions = {}): Demo {
  let state = new State(now)
  const messages = new MessageServer(() => state, say)

  return {
    handle(req, res, next) {
      const path = (req.url ?? '/').split('?')[0]!
      const file = /^\/files\/(\w+)$/.exec(path)
      if (path.endsWith('/api.qx')) void answerApi(req, res, { state, say, push: messages.push }).then(() => messages.disconnectEnded())
      else if (path === '/version.txt') sendVersion(res)
      else if (/^\/print\/(ticket|report)$/.test(path)) answerPrint(req, res, state)
      else if (file) sendUpload(res, state, file[1]!)
      else if (next) next()
      else res.writeHead(404).end()
    },
    attach: server => messages.attach(server),
    reset() {
      state = new State(now)
      messages.disconnectAll()
    },
    notify(msgtype) {
      state.followClock()
      const message = addLatestNotice(this.company, msgtype, now())
      if (message) messages.push(STARTING_PROFILE, message)
    },
    get state() { return state },
    get company() { return state.companies.get(STARTING_PROFILE)! },
    close: () => messages.close(),
  }
}

/** Starts the demo service, and serves the built client on the same port. */
export async function startDemo({ port, root, ...options }: DemoOptions & { port: number, root: string }) {
  const demo = createDemo(options)
  const sendFile = staticFiles(root)
  const server = createServer((req, res) => demo.handle(req, res, () => void sendFile(req, res)))
  // Node closes idle connections after five seconds. A call at that moment would fail, so they stay open longer.
  server.keepAliveTimeout = 60_000
  demo.attach(server)
  await new Promise<void>((resolve, reject) => {
    server.once('error', reject).listen(port, resolve)
  })
  return {
    url: `http://localhost:${(server.address() as AddressInfo).port}`,
    demo,
    async close() {
      await demo.close()
      server.closeAllConnections()
      await new Promise(resolve => server.close(resolve))
    },
  }
}

/** Sends the list of versions with single quotes, as the hosted service does. */
function sendVersion(res: ServerResponse) {
  res.writeHead(200, { 'Content-Type': 'text/plain; charset=utf-8', 'Access-Control-Allow-Origin': '*' })
  res.end(`[{'verName':'${release.version}','apkPath':'','iosDownloadUrl':''}]`)
}

function sendUpload(res: ServerResponse, state: State, id: string) {
  const file = state.files.get(id)
  if (!file) return void res.writeHead(404).end()
  // The scripts of an uploaded page must not run with the rights of the client.
  res.writeHead(200, {
    'Content-Type': file.type || 'application/octet-stream',
    'Content-Security-Policy': 'sandbox',
    'X-Content-Type-Options': 'nosniff',
    'Access-Control-Allow-Origin': '*',
  })
  res.end(file.content)
}
