import type { Socket } from 'socket.io-client'
import { watch } from 'vue'
import { idle } from '@/platform/pages'
import { Request } from '@/services/request'
import { session } from '@/services/session'

/** The receivers of a message. */
export const MessageType = {
  boradcast_profile: 1,
  send_to_client: 2,
  send_to_op: 3,
  boradcast_to_all: 4,
} as const

/** A message received over the socket. Other programs write it: every field may be missing. */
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

/** The app's only connection, which all instances share. */
let socket: Socket | undefined
let connected = false
/** Counts starts and stops, so that a start that has waited for the socket library notices a later one. */
let turn = 0

function stop() {
  turn++
  // Removes the listeners too, so that late events of the old socket have no effect.
  socket?.off().close()
  socket = undefined
  connected = false
}

// The connection ends with the session: the next operator must not hear this one's notices.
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
      // The page that starts the connection is drawn first.
      await idle()
      const { io } = await import('socket.io-client')
      if (mine !== turn) return
      socket = io(Request.getRemoteSocketConnectUrl(), { transports: ['websocket'], forceNew: true, timeout: CONNECT_TIMEOUT })
      socket.on('connect', () => this.onSocketConnectSuccess())
      socket.on('connect_error', error => this.onSocketConnectError(error))
      // A socket that the server has closed doesn't connect again by itself: the next start must open a new one.
      socket.on('disconnect', () => socket?.active || this.stop())
    }
    catch (error) {
      if (mine === turn) this.onSocketConnectError(error)
    }
  }

  /** Registers the handlers of a derived class. It may run several times for one connection. */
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

  /** The operator isn't told: only notices and remote printing are missing, until the next start. */
  onSocketConnectError(error: unknown) {
    console.warn('Message socket: no connection', error)
    this.stop()
  }

  /** Adds a handler for an event, unless the connection has one. False without a connection. */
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
