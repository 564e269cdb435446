import { vi } from 'vitest'

const { waitFor } = vi

/** On a busy machine, loading code on demand may take longer than the usual second. */
vi.waitFor = (check, options = 10_000) => waitFor(check, options)

// Unit tests have no server. Without this, calls that no test answers would print connection errors.
if ('document' in globalThis) globalThis.fetch = () => Promise.reject(new TypeError('Failed to fetch'))
