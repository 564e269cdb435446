import { config } from '@/core/config'
import { parseLooseJson } from '@/core/looseJson'
import { tools } from '@/device/tools'
import { BaseWebSocket, type SocketPayload } from './BaseWebSocket'

const sounds = new Map<unknown, string>([
  ['saleorder_submit', 'alter_sale'],
  ['buyorder_submit', 'alter_procure'],
  ['mallorder_submit', 'alter_shop'],
  ['manage_submit', 'alter_manage'],
])

/** Announces the server's notices to the operator with sounds and speech. */
export class messageClientService extends BaseWebSocket {
  start(force = false) {
    this.startSocket(force)
  }

  /** Registers the handlers before the server confirms the sign-in, as it may send notices at once. */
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

/** The type of a notice, which stands in its first row. */
function noticeType(text: unknown): unknown {
  try {
    const data = parseLooseJson(String(text)) as { datasource?: { msgtype?: unknown }[] } | null
    return data?.datasource?.[0]?.msgtype
  }
  catch {
    return undefined
  }
}
