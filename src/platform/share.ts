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
  /** Calls back when it is over, with a message for the operator if there is something to say. */
  share(options: ShareOptions, callback: (message?: string) => void): void
  openQQ(number: string): void
}

async function shareLink({ title, text, url }: ShareOptions): Promise<string | undefined> {
  try {
    await navigator.share({ title, text, url })
    return undefined
  }
  catch (error) {
    // Whoever closes the share sheet wants no copy either.
    if (error instanceof DOMException && error.name === 'AbortError') return undefined
  }
  try {
    await navigator.clipboard.writeText(url)
    return '链接已复制，可以粘贴发送'
  }
  catch {
    return '当前设备不支持分享'
  }
}

provideWebPlugin('share', {
  share(options, callback) {
    void shareLink(options).then(callback)
  },

  openQQ(number) {
    window.open(`https://wpa.qq.com/msgrd?v=3&uin=${encodeURIComponent(number)}&site=qq&menu=yes`, '_blank', 'noopener')
  },
} satisfies SharePlugin)
