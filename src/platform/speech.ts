import { showToast } from './feedback'
import { findPlugin, provideWebPlugin } from './plugins'

interface SpeechOptions {
  punctuation?: boolean
  /** How long to wait for the first word, in milliseconds. */
  timeout?: number
}

interface SpeechPlugin {
  /** Calls `onText` or `onError`; only the first call counts. The reason "no-speech" means that nothing was understood. */
  start(options: SpeechOptions & { engine: string, lang: string }, onText: (text: string) => void, onError: (reason: unknown) => void): void
  stop(): void
}

interface WebRecognition {
  lang: string
  onaudiostart: () => void
  onspeechstart: () => void
  onresult: (event: { results: ArrayLike<ArrayLike<{ transcript: string }>> }) => void
  onerror: (event: { error: string }) => void
  onend: () => void
  start(): void
  stop(): void
  abort(): void
}

type WebRecognitionClass = new () => WebRecognition

const { SpeechRecognition, webkitSpeechRecognition } = window as { SpeechRecognition?: WebRecognitionClass, webkitSpeechRecognition?: WebRecognitionClass }
const Recognition = SpeechRecognition ?? webkitSpeechRecognition

if (Recognition) {
  let running: WebRecognition | undefined
  provideWebPlugin('speech', {
    start({ timeout }, onText, onError) {
      running?.abort()
      const speech = running = new Recognition()
      let timer: ReturnType<typeof setTimeout> | undefined
      speech.lang = 'zh-CN'
      // The time counts from when the microphone is on: at the first use the operator has to allow it before.
      speech.onaudiostart = () => timer = setTimeout(() => speech.stop(), timeout)
      speech.onspeechstart = () => clearTimeout(timer)
      speech.onresult = ({ results }) => onText(results[0]?.[0]?.transcript ?? '')
      speech.onerror = ({ error }) => onError(error)
      speech.onend = () => {
        clearTimeout(timer)
        onError('no-speech')
      }
      speech.start()
    },
    stop: () => running?.abort(),
  } satisfies SpeechPlugin)
}

/**
 * Gives what the operator says next. Gives nothing when `signal` ends it, and when it was not understood or the
 * device can't listen, which the operator is told.
 */
export function listen({ signal, ...options }: SpeechOptions & { signal?: AbortSignal } = {}): Promise<string | undefined> {
  const plugin = findPlugin<SpeechPlugin>('speech')
  if (!plugin) {
    showToast('此设备不支持语音输入')
    return Promise.resolve(undefined)
  }
  return new Promise((resolve) => {
    let ended = false
    const end = (text?: string) => {
      if (ended) return
      ended = true
      signal?.removeEventListener('abort', cancel)
      plugin.stop()
      resolve(text)
    }
    const cancel = () => end()
    signal?.addEventListener('abort', cancel)
    plugin.start({ engine: 'iFly', lang: 'zh-cn', timeout: 3000, ...options }, end, (reason) => {
      if (ended) return
      console.warn('语音识别错误：', reason)
      showToast(reason === 'no-speech' ? '没有听清，请再说一次' : '语音输入暂时不可用')
      end()
    })
  })
}
