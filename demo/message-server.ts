import type { Server as HttpServer } from 'node:http'
import { Server, type Socket } from 'socket.io'
import { seesMessage } from './books/notices'
import { fields, text } from './fields'
import { answerAsDesktop } from './print/desktop'
import type { Message } from './records/messages'
import { desktop } from './records/printers'
import type { Session, State } from './state'

/** Event names that Socket.IO reserves. Sending one throws an error, which would end this server. */
const reserved = ['connect', 'connect_error', 'disconnect', 'disconnecting', 'newListener', 'removeListener']
const isRelayed = (envelope?: Addressed) => typeof envelope?.event === 'string' && !reserved.includes(envelope.event)

/** The message with its sender's id, so that the receiver can answer. */
const relayed = ({ id }: Socket, { message }: Addressed) => ({ from_client_id: id, message })

interface Addressed {
  event: string
  message: unknown
  to_profileid?: unknown
  to_client_id?: unknown
}

/** Passes messages between the clients of a company, and sends them notices. */
export class MessageServer {
  // The dev server has its own websocket on the same port: leave that alone.
  private readonly io = new Server({ destroyUpgrade: false, serveClient: false, cors: { origin: '*' } })

  private readonly sessions = new WeakMap<Socket, Session>()

  constructor(private readonly state: () => State, private readonly say: (text: string) => void) {
    this.io.on('connection', socket => this.serve(socket))
  }

  attach(server: HttpServer) {
    this.io.attach(server)
    // Node leaves a connection that asks for another protocol to the listeners. With none for its errors, one that breaks
    // off would end the process.
    server.on('upgrade', (_request, connection) => connection.on('error', () => {}))
  }

  /** Tells the company's phones of a notice. They play a sound for "billmessage", and may speak a text for "message". */
  push = (profileid: string, message: Message) => {
    const { title, msgtype } = message
    for (const socket of this.io.sockets.sockets.values()) {
      const session = this.sessions.get(socket)
      if (session?.company.profileid !== profileid || !seesMessage(session.company, session.operator, message)) continue
      socket.emit('billmessage', { message: JSON.stringify({ datasource: [{ title, msgtype }] }) })
      socket.emit('message', { msgtype })
    }
  }

  /** Disconnects the phones whose session has ended: they must hear nothing more of the company. */
  disconnectEnded() {
    for (const socket of this.io.sockets.sockets.values()) {
      const session = this.sessions.get(socket)
      if (session && !this.state().session(session.s, session.tok)) socket.disconnect(true)
    }
  }

  disconnectAll() {
    this.io.disconnectSockets(true)
  }

  async close() {
    await this.io.close()
  }

  /** Answers in place of the desktop print program. Every company seems to have one, but none is really connected. */
  private toDesktop(socket: Socket, profileid: string, { event, message }: Addressed) {
    const answer = answerAsDesktop(this.state(), profileid, event, fields(message), this.say)
    if (answer) socket.emit(answer.event, { from_client_id: desktop.clientid, message: answer.message })
  }

  private serve(socket: Socket) {
    let profileid: string | undefined
    /** Errors are logged, as those of calls are. Thrown by a listener, they would end the process. */
    const on = <Sent extends unknown[]>(event: string, listener: (...sent: Sent) => void) => socket.on(event, (...sent: Sent) => {
      try {
        listener(...sent)
      }
      catch (error) {
        console.error(error)
      }
    })
    on('login', (login: unknown, acknowledge?: unknown) => {
      const { s, tok } = (login ?? {}) as { s?: unknown, tok?: unknown }
      const session = this.state().session(s, tok)
      if (profileid) void socket.leave(profileid)
      profileid = session?.company.profileid
      if (profileid) void socket.join(profileid)
      if (session) this.sessions.set(socket, session)
      else this.sessions.delete(socket)
      if (typeof acknowledge === 'function') acknowledge({ success: !!session, clientid: socket.id })
    })
    on('send_to_profile', (envelope: Addressed) => {
      if (!isRelayed(envelope) || !profileid || text(envelope.to_profileid) !== profileid) return
      socket.to(profileid).emit(envelope.event, relayed(socket, envelope))
      this.toDesktop(socket, profileid, envelope)
    })
    on('send_to_client', (envelope: Addressed) => {
      if (envelope?.to_client_id === desktop.clientid && profileid) return this.toDesktop(socket, profileid, envelope)
      const target = this.io.sockets.sockets.get(text(envelope?.to_client_id))
      if (isRelayed(envelope) && profileid && target?.rooms.has(profileid)) target.emit(envelope.event, relayed(socket, envelope))
    })
  }
}
