import type { Socket } from 'socket.io-client'
import { watch } from 'vue'
import { idle } from '@/platform/pages'
import request, { Request } from '@/services/request'
import { session } from '@/services/session'

/** Whom a message is for. */
export const MessageType = {
  boradcast_profile: 1,
  send_to_client: 2,
  send_to_op: 3,
  boradcast_to_all: 4,
} as const

/** What comes in over the socket is written by others: every field may be missing. */
export type SocketPayload = Record<string, unknown>

interface Envelope {
  /** The event that the receivers get, with its payload. */
  event: string
  message: object
  type?: number
}
interface ProfileMessage extends Envelope { to_profileid: unknown }
interface ClientMessage extends Envelope { to_client_id: unknown }

const CONNECT_TIMEOUT = 60_000

/** The app's one connection: whichever instance starts, uses or stops it, it is this one. */
let socket: Socket | undefined
let connected = false
/** Counts starts and stops: a start that waited for the socket library gives way to any later one. */
let turn = 0

function stop() {
  turn++
  // Without its listeners, whatever the old socket still has to say reaches nobody.
  socket?.off().close()
  socket = undefined
  connected = false
}

// However a session ends: the next operator must not hear this one's notices.
watch(session, stop, { flush: 'sync' })

export class BaseWebSocket {
  /** Uses the open connection, or opens one; `force` opens a new one in any case. */
  startSocket(force = false) {
    if (connected && !force) return this.initData()
    this.stop()
    void this.connect(turn)
  }

  private async connect(mine: number) {
    try {
      // The page that starts it draws first.
      await idle()
      const { io } = await import('socket.io-client')
      if (mine !== turn) return
      socket = io(request.getRemoteSocketConnectUrl(), { transports: ['websocket'], forceNew: true, timeout: CONNECT_TIMEOUT })
      socket.on('connect', () => this.onSocketConnectSuccess())
      socket.on('connect_error', error => this.onSocketConnectError(error))
      // Closed by the server, a socket never comes back by itself: the next start must open another.
      socket.on('disconnect', () => socket?.active || this.stop())
    }
    catch (error) {
      if (mine === turn) this.onSocketConnectError(error)
    }
  }

  /** Runs whenever handlers may have to be registered; registering one again does nothing. */
  initData() {}

  onSocketConnectSuccess() {
    connected = true
    const sender = socket
    sender?.emit('login', { tok: Request.tok, s: Request.s }, () => {
      if (sender !== socket) return
      console.info('Message socket: signed in')
      this.initData()
    })
  }

  /** Nobody is told: notices and remote printing rest until the next start. */
  onSocketConnectError(error: unknown) {
    console.warn('Message socket: no connection', error)
    this.stop()
  }

  /** One handler an event and connection, however often it is registered. False without a connection. */
  registerEvent(name: string, handler: (payload: SocketPayload) => void): boolean {
    if (!socket) return false
    if (!socket.hasListeners(name)) socket.on(name, (payload?: SocketPayload) => handler(payload ?? {}))
    return true
  }

  stop() {
    stop()
  }

  /** To every connected client of a company profile. */
  sendProfileMsg(message: ProfileMessage) {
    message.type = MessageType.boradcast_profile
    socket?.emit('send_to_profile', message)
  }

  /** To one client, by the id that it gave in an earlier reply. */
  sendClientMsg(message: ClientMessage) {
    message.type = MessageType.send_to_client
    socket?.emit('send_to_client', message)
  }
}
