import { vi } from 'vitest'

const { waitFor } = vi

/** Code that is fetched on demand may take longer than the usual second to come on a busy machine. */
vi.waitFor = (check, options = 10_000) => waitFor(check, options)

// No server stands behind the page of a unit test. Without this, calls that no test answers print connection errors.
if ('document' in globalThis) globalThis.fetch = () => Promise.reject(new TypeError('Failed to fetch'))
