import { showModal } from './feedback'
import { provideWebPlugin } from './plugins'

export interface ShareOptions {
  title: string
  text: string
  imgUrl: string
  url: string
  miniprogram?: boolean
  filename: string
  /** File ending of what the link leads to; empty for a page. */
  type: string
}

export interface SharePlugin {
  /** Calls back at the end, with a message if there is something to tell the operator. */
  share(options: ShareOptions, callback: (message?: string) => void): void
  openQQ(number: string): void
}

const hasName = (error: unknown, name: string) => error instanceof DOMException && error.name === name

/** Browsers only share and copy shortly after a tap. If the link took longer to come, this asks for another tap. */
async function afterTap<T>(run: () => Promise<T>): Promise<T | undefined> {
  try {
    return await run()
  }
  catch (error) {
    if (!hasName(error, 'NotAllowedError')) throw error
    const answer = await showModal({ content: '链接已生成', confirmText: '分享' })
    return answer === 'confirm' ? run() : undefined
  }
}

async function shareLink({ title, text, url }: ShareOptions): Promise<string | undefined> {
  try {
    await afterTap(() => navigator.share({ title, text, url }))
    return undefined
  }
  catch (error) {
    // An operator who closes the share sheet doesn't want the link copied either.
    if (hasName(error, 'AbortError')) return undefined
  }
  try {
    return await afterTap(() => copy(url)) && '链接已复制，可以粘贴发送'
  }
  catch {
    return '当前设备不支持分享'
  }
}

async function copy(text: string): Promise<true> {
  if (navigator.clipboard) {
    await navigator.clipboard.writeText(text)
    return true
  }
  // Without a secure connection, browsers have no `navigator.clipboard`.
  const field = document.body.appendChild(document.createElement('textarea'))
  field.value = text
  field.select()
  const copied = document.execCommand('copy')
  field.remove()
  if (!copied) throw new DOMException('', 'NotAllowedError')
  return true
}

provideWebPlugin('share', {
  share(options, callback) {
    void shareLink(options).then(callback)
  },

  openQQ(number) {
    window.open(`https://wpa.qq.com/msgrd?v=3&uin=${encodeURIComponent(number)}&site=qq&menu=yes`, '_blank', 'noopener')
  },
} satisfies SharePlugin)
