import { config } from '@/core/config'
import { parseLooseJson } from '@/core/looseJson'
import { tools } from '@/store/tools'
import { BaseWebSocket, type SocketPayload } from './BaseWebSocket'

const sounds = new Map<unknown, string>([
  ['saleorder_submit', 'alter_sale'],
  ['buyorder_submit', 'alter_procure'],
  ['mallorder_submit', 'alter_shop'],
  ['manage_submit', 'alter_manage'],
])

/** Announces the notices that the server sends to an operator's phone. */
export class messageClientService extends BaseWebSocket {
  start(force = false) {
    this.startSocket(force)
  }

  /** The server may send a notice as soon as it knows who is there: the handlers don't wait for its answer. */
  override onSocketConnectSuccess() {
    super.onSocketConnectSuccess()
    this.registerNotices()
  }

  override initData() {
    this.registerNotices()
  }

  private registerNotices() {
    this.registerEvent('message', payload => this.onMessageReciveved(payload))
    this.registerEvent('billmessage', payload => this.onBillMessageReciveved(payload))
  }

  onMessageReciveved({ msgtype }: SocketPayload) {
    tools.speak(msgtype === 'mallorder_submit' ? '您有新的商城订单!' : '')
  }

  onBillMessageReciveved({ message }: SocketPayload) {
    const sound = sounds.get(noticeType(message))
    if (sound) tools.playMusic(sound)
  }

  getProfileid() {
    return config.getCurentUser().CurrentProfileid
  }
}

/** The first row tells what the notice is about. */
function noticeType(text: unknown): unknown {
  try {
    const data = parseLooseJson(String(text)) as { datasource?: { msgtype?: unknown }[] } | null
    return data?.datasource?.[0]?.msgtype
  }
  catch {
    return undefined
  }
}
