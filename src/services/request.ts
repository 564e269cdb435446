import { relaunchPage } from '@/core/navigation'
import { showToast } from '@/platform/feedback'
import { uploadFile } from '@/platform/files'
import { type HttpReply, postForm } from '@/platform/http'
import { removeStored } from '@/platform/storage'
import { getPlatform } from '@/platform/system'
import { Aborted, type ApiReply, ApiResult, NoAnswer } from './ApiResult'
import { asReceived, readReply } from './readReply'
import { endSession, isStoredSession, type Session, session, startSession, tokenString } from './session'
import { getSettings, loadSettings } from './settings'
import { textOrEmpty } from './textOrEmpty'
import { callsOut } from './waiting'
import { version } from '../../package.json'

export interface CallOptions {
  /** Ends the call: it rejects with the type "abort" and shows nothing. */
  signal?: AbortSignal
  /** How many milliseconds the answer may take, where that is not five minutes. */
  limit?: number
}

interface UploadOptions extends CallOptions {
  /** Field name of the file part. */
  name?: string
}

export type UploadReply = { url: string } & Record<string, unknown>

/** Clearing the books or adding up years of bills takes the service minutes in a large company. */
const ANSWER_LIMIT = 300_000

/** For calls that the service answers at once, and without which nobody can work: on a dead line, the operator can soon try again. */
export const atOnce: CallOptions = { limit: 60_000 }

const SIGNED_OUT = '用户已退出登录，请重新登录'

function parseRecord(text: string): Record<string, unknown> | undefined {
  try {
    const value: unknown = JSON.parse(text)
    if (!value || typeof value !== 'object' || Array.isArray(value)) return undefined
    readReply(value as Record<string, unknown>)
    return value as Record<string, unknown>
  }
  catch {
    return undefined
  }
}

function callAddress(method: string, sender: Session): string {
  return `${getSettings().service}?___method=${method}${tokenString(sender)}&v=${Request.appVersion}`
    + `&from=tfmobile&platform=${getPlatform()}&pagetype=erp&sub_platform=app`
}

function accepted<T>({ status, text }: HttpReply): ApiReply<T> {
  if (status !== 200) {
    showToast('网络错误')
    throw new NoAnswer('网络错误', true)
  }
  const reply = parseRecord(text)
  if (!reply) throw new NoAnswer('服务器端返回错误格式')

  const type = textOrEmpty(reply.type) || 'error'
  const msg = textOrEmpty(reply.msg)
  const reqid = textOrEmpty(reply.reqid)
  if (type === 'normal') return { ...reply, type, reqid, msg, data: reply.data as T }

  if (type === 'logoff' || (type === 'error' && msg === SIGNED_OUT)) {
    Request.clearToken()
    Request.clearLocalStorage()
    relaunchPage({ name: 'login', data: {} })
    throw new ApiResult('logoff', '', undefined, reqid, true)
  }
  showToast(msg)
  throw new ApiResult(type, msg, reply.data, reqid, msg !== '')
}

function uploaded({ status, text }: HttpReply): UploadReply {
  const reply = parseRecord(text)
  if (status !== 200 || !textOrEmpty(reply?.url)) throw new ApiResult('error', textOrEmpty(reply?.msg), reply)
  return reply as UploadReply
}

/** Sends all calls to the service, in the name of whoever is signed in. */
class RequestClient {
  readonly appVersion: string = version

  get s() {
    return session.value.s
  }

  get tok() {
    return session.value.tok
  }

  /** Opens a session. Does nothing unless both keys are texts and not empty. */
  setToken(s: unknown, tok: unknown) {
    startSession(s, tok)
  }

  getTokenString(): string {
    return tokenString(session.value)
  }

  /** How often this app has stored something. Lists that were read before may be out of date. */
  changes = 0

  /** Ends the session, and with it everything that the session store holds of this operator. */
  clearToken() {
    endSession()
  }

  /** Removes the stored data with which the app signs in by itself, unless another window has signed in since. */
  clearLocalStorage() {
    if (!isStoredSession()) return
    for (const key of ['_productv', '_username', '_pwdsign', 'loginstatus']) removeStored(key)
  }

  /** Gives the accepted reply, or rejects with an `ApiResult`. */
  post<T = unknown>(method: string, data: object = {}, options: CallOptions = {}): Promise<ApiReply<T>> {
    const sender = session.value
    const body = JSON.stringify(data, asReceived)
    return this.exchange(sender, options.signal, () => postForm(callAddress(method, sender), { __postdata: body }, { limit: ANSWER_LIMIT, ...options }), accepted<T>)
  }

  /**
   * Sends a call that stores something. If no answer comes, it may have been stored, and the error says so.
   * A phone that had no network has sent nothing.
   */
  async store<T = unknown>(method: string, data: object = {}): Promise<ApiReply<T>> {
    const { onLine } = navigator
    try {
      return await this.post<T>(method, data)
    }
    catch (error) {
      if (!(error instanceof NoAnswer)) throw error
      if (!onLine && !error.msg) throw new ApiResult('error', '没有网络，请连接后重试')
      throw new NoAnswer('没有收到服务器的答复，可能已经完成')
    }
    finally {
      this.changes++
    }
  }

  /** Uploads all files that have a path at the same time. One failure fails the whole. */
  uploader(files: { tempPath?: string } | { tempPath?: string }[], options: UploadOptions = {}): Promise<UploadReply[]> {
    const paths = [files].flat().flatMap(file => file.tempPath || [])
    return Promise.all(paths.map(path => this.upload(path, options)))
  }

  private upload(path: string, { name = 'file', signal }: UploadOptions): Promise<UploadReply> {
    const sender = session.value
    return this.exchange(sender, signal, () => uploadFile(callAddress('fileupload', sender), path, name, signal), uploaded)
  }

  /**
   * Sends a call. Its answer counts only while the caller waits for it and the sender's session is still open:
   * a late answer must not end or disturb the session of the next operator. The session is checked directly
   * before the answer is read, so that only the first of several "logoff" answers counts.
   */
  private async exchange<R>(
    sender: Session,
    signal: AbortSignal | undefined,
    send: () => Promise<HttpReply>,
    read: (reply: HttpReply) => R,
  ): Promise<R> {
    callsOut.value++
    const reply = await loadSettings()
      .then(() => signal?.aborted ? undefined : send())
      .catch(() => undefined)
    callsOut.value--
    if (signal?.aborted) throw new Aborted()
    if (session.value !== sender) throw new ApiResult('logoff', '', undefined, '', true)
    if (!reply) throw new NoAnswer()
    return read(reply)
  }

  getWebPrintUrl(kind: 'ticket' | 'report' = 'ticket'): string {
    return `${getSettings().print}/print/${kind}`
  }

  getRemoteSocketConnectUrl(): string {
    return getSettings().socket
  }
}

export const Request = new RequestClient()

/** Who signs out in one window of the app, or signs in anew, ends the session in all others: the next operator may go on there. */
function followOtherWindows() {
  if (!session.value.s || isStoredSession()) return
  endSession()
  relaunchPage({ name: 'login', data: {} })
}
window.addEventListener('storage', followOtherWindows)
// A window that was out of sight may have missed the event.
document.addEventListener('visibilitychange', followOtherWindows)
