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

export async function send(url: string, init: RequestInit): Promise<HttpReply> {
  const response = await fetch(url, init)
  return { status: response.status, text: await response.text() }
}

/** Every value is percent-encoded as it is; a blank travels as %20. */
function formEncode(fields: Record<string, string>): string {
  return Object.entries(fields).map(([key, value]) => `${key}=${encodeURIComponent(value)}`).join('&')
}

/**
 * Rejects when no whole reply came: no network, or aborted. There is no time limit: a saved bill
 * that is answered late is better than one that is sent again.
 */
export function postForm(url: string, fields: Record<string, string>, signal?: AbortSignal): Promise<HttpReply> {
  return send(url, {
    method: 'POST',
    headers: { 'Content-Type': 'application/x-www-form-urlencoded' },
    body: formEncode(fields),
    signal: signal ?? null,
  })
}

export function getText(url: string): Promise<HttpReply> {
  return send(url, { cache: 'no-cache' })
}
