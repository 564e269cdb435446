/*
 * Checks the digest, the lifetime and the time limit of chosen files, with a page stack and a
 * `fetch` set up by hand.
 */
import { expect, it, vi } from 'vitest'
import { nextTick } from 'vue'
import { digestFile, holdFile, uploadFile } from './files'
import { type PageEntry, pageStack } from './pages'

it('tells files apart by the MD5 digest of their bytes', async () => {
  expect(await digestFile(new File(['abc'], 'a'))).toBe('900150983cd24fb0d6963f7d28e17f72')
})

it('releases a chosen file when its page closes', async () => {
  // `holdFile` looks up the top page when it is called, so the stack is filled first; `tab: false`
  // makes it watch `pageStack.pages`.
  const page = { tab: false } as PageEntry
  pageStack.pages = [page]
  const path = holdFile(new File(['a'], 'a'))
  pageStack.pages = []
  // The watcher that drops the file runs only after this tick.
  await nextTick()
  await expect(uploadFile('/x', path, 'file')).rejects.toThrow('no such file')
})

it('ends an upload that takes more than a minute', async () => {
  vi.useFakeTimers()
  // Never answers by itself: only an abort ends the request.
  vi.stubGlobal('fetch', (_url: string, { signal }: { signal: AbortSignal }) =>
    new Promise((_resolve, reject) => signal.addEventListener('abort', () => reject(new DOMException('', 'AbortError')))))
  const outcome = vi.fn()
  void uploadFile('/x', holdFile(new File(['a'], 'a')), 'file').catch(outcome)
  await vi.advanceTimersByTimeAsync(59_999)
  expect(outcome).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(1)
  expect(outcome).toHaveBeenCalledOnce()
})
