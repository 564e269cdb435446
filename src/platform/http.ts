/** A reply of any status, with its body as text. */
export interface HttpReply {
  status: number
  text: string
}

/** The text as an address, if it is one. `URL.canParse` is missing on Android 7, which handheld terminals still run. */
export function urlOf(text: string, base?: string): URL | undefined {
  try {
    return new URL(text, base)
  }
  catch {
    return undefined
  }
}

interface SendOptions {
  signal?: AbortSignal
  /** How many milliseconds the whole reply may take. */
  limit?: number
}

/** Rejects when no whole reply came: no network, aborted, or too late. */
export async function send(url: string, init: RequestInit, { signal, limit = 60_000 }: SendOptions = {}): Promise<HttpReply> {
  const ending = new AbortController()
  const end = () => ending.abort()
  const timer = setTimeout(end, limit)
  signal?.addEventListener('abort', end)
  try {
    const response = await fetch(url, { ...init, signal: ending.signal })
    return { status: response.status, text: await response.text() }
  }
  finally {
    clearTimeout(timer)
    signal?.removeEventListener('abort', end)
  }
}

/** Unlike `URLSearchParams`, this writes a blank as %20. */
function formEncode(fields: Record<string, string>): string {
  return Object.entries(fields).map(([key, value]) => `${key}=${encodeURIComponent(value)}`).join('&')
}

export function postForm(url: string, fields: Record<string, string>, options?: SendOptions): Promise<HttpReply> {
  return send(url, {
    method: 'POST',
    headers: { 'Content-Type': 'application/x-www-form-urlencoded' },
    body: formEncode(fields),
  }, options)
}

export function getText(url: string): Promise<HttpReply> {
  return send(url, { cache: 'no-cache' })
}
