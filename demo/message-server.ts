import type { Server as HttpServer } from 'node:http'
import { Server, type Socket } from 'socket.io'
import type { Message } from './records/messages'
import type { State } from './state'

/** Names that the socket keeps for itself; relaying them would end this server. */
const reserved = ['connect', 'connect_error', 'disconnect', 'disconnecting', 'newListener', 'removeListener']
const isRelayed = (envelope?: Addressed) => typeof envelope?.event === 'string' && !reserved.includes(envelope.event)

interface Addressed {
  event: string
  message: unknown
  to_profileid?: unknown
  to_client_id?: unknown
}

/** The message server: relays between the clients of one company and pushes notices. */
export class MessageServer {
  // Another websocket (the dev server's) may live on the same port.
  private readonly io = new Server({ destroyUpgrade: false, serveClient: false, cors: { origin: '*' } })

  constructor(private readonly state: () => State) {
    this.io.on('connection', (socket) => this.serve(socket))
  }

  attach(server: HttpServer) {
    this.io.attach(server)
  }

  /** Tells the company's phones of a message: one event rings, the other speaks. */
  push(profileid: string, { title, msgtype }: Message) {
    this.io.to(profileid).emit('billmessage', { message: JSON.stringify({ datasource: [{ title, msgtype }] }) })
    this.io.to(profileid).emit('message', { msgtype })
  }

  disconnectAll() {
    this.io.disconnectSockets(true)
  }

  async close() {
    await this.io.close()
  }

  private serve(socket: Socket) {
    let profileid: string | undefined
    socket.on('login', (login: unknown, acknowledge?: unknown) => {
      const { s, tok } = (login ?? {}) as { s?: unknown, tok?: unknown }
      const session = this.state().session(s, tok)
      if (profileid) void socket.leave(profileid)
      profileid = session?.company.profileid
      if (profileid) void socket.join(profileid)
      if (typeof acknowledge === 'function') acknowledge({ success: !!session, clientid: socket.id })
    })
    socket.on('send_to_profile', (envelope: Addressed) => {
      if (!isRelayed(envelope) || !profileid || String(envelope.to_profileid) !== profileid) return
      socket.to(profileid).emit(envelope.event, envelope.message)
    })
    socket.on('send_to_client', (envelope: Addressed) => {
      const target = this.io.sockets.sockets.get(String(envelope?.to_client_id))
      if (isRelayed(envelope) && profileid && target?.rooms.has(profileid)) target.emit(envelope.event, envelope.message)
    })
  }
}
