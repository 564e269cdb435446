import { watch } from 'vue'
import { type HttpReply, send } from './http'
import { pageStack, topPage } from './pages'

/** Chosen files by their paths, which are addresses that an `<img>` can show. */
const held = new Map<string, File>()

/** Gives a chosen file a path. Both are valid until the page on which it was chosen has closed. */
export function holdFile(file: File): string {
  const path = URL.createObjectURL(file)
  held.set(path, file)
  const page = topPage()
  watch(() => page && (page.tab ? pageStack.tabs : pageStack.pages).includes(page), () => {
    held.delete(path)
    URL.revokeObjectURL(path)
  }, { once: true })
  return path
}

/** MD5 of the file's bytes in lower-case hexadecimal: tells files apart, protects nothing. */
export async function digestFile(file: Blob): Promise<string> {
  const [{ md5 }, { bytesToHex }] = await Promise.all([import('@noble/hashes/legacy.js'), import('@noble/hashes/utils.js')])
  return bytesToHex(md5(new Uint8Array(await file.arrayBuffer())))
}

/** Sends the file that `holdFile` gave this path, as the field `field` of a form. */
export async function uploadFile(url: string, path: string, field: string, signal?: AbortSignal): Promise<HttpReply> {
  const file = held.get(path)
  if (!file) throw new Error('no such file')
  const form = new FormData()
  form.append(field, file, file.name)
  return send(url, { method: 'POST', body: form }, { signal })
}
