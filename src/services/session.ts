import { shallowRef } from 'vue'
import { readStored, removeStored, writeStored } from '@/platform/storage'

export interface Session {
  readonly s: string
  readonly tok: string
}

/**
 * Who is signed in, in this window. Every sign-in and every sign-out puts a new object here: calls and
 * records that belong to another object may be another operator's.
 */
export const session = shallowRef<Session>({ s: readStored('s'), tok: readStored('token') })

/** The session keys as every call's address carries them; empty while nobody is signed in. */
export function tokenString({ s, tok }: Session): string {
  return s && tok ? `&s=${encodeURIComponent(s)}&tok=${encodeURIComponent(tok)}` : ''
}

/** A reply without both texts opens no session and leaves the present one alone. */
export function startSession(s: unknown, tok: unknown) {
  if (typeof s !== 'string' || typeof tok !== 'string' || !s || !tok) return
  session.value = { s, tok }
  writeStored('s', s)
  writeStored('token', tok)
  writeStored('tokstr', tokenString(session.value))
}

/** False if another window of the app, which shares the device's storage, has ended this session or opened another one. */
export const isStoredSession = () => readStored('s') === session.value.s && readStored('token') === session.value.tok

/** Ends the session in this window only: others may still work in it. */
export function leaveSession() {
  session.value = { s: '', tok: '' }
}

export function endSession() {
  const stored = isStoredSession()
  leaveSession()
  if (stored) for (const key of ['s', 'token', 'tokstr']) removeStored(key)
}
