/** A reply of whatever status, its body unread. */
export interface HttpReply {
  status: number
  text: string
}

/** The address that a text spells, if any. `URL.canParse` is missing on Android 7, where handheld terminals still run. */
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
  /** After so many milliseconds nobody waits any longer. */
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

/** Every value is percent-encoded as it is; a blank travels as %20. */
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
