import { readFile, stat } from 'node:fs/promises'
import type { IncomingMessage, ServerResponse } from 'node:http'
import { extname, resolve, sep } from 'node:path'
import { promisify } from 'node:util'
import { brotliCompress, constants, gzip } from 'node:zlib'

const types: Record<string, string> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.css': 'text/css; charset=utf-8',
  '.json': 'application/json; charset=utf-8',
  '.webmanifest': 'application/manifest+json; charset=utf-8',
  '.txt': 'text/plain; charset=utf-8',
  '.svg': 'image/svg+xml; charset=utf-8',
  '.png': 'image/png',
  '.jpg': 'image/jpeg',
  '.gif': 'image/gif',
  '.webp': 'image/webp',
  '.ico': 'image/x-icon',
  '.mp3': 'audio/mpeg',
  '.woff2': 'font/woff2',
  '.wasm': 'application/wasm',
}
const compressible = /^text|json|svg/

/** Brotli quality. Files are one percent larger than at the best, but compressed in a hundredth of the time, as a phone waits for it. */
const QUALITY = 5

// The build puts a hash of the content into these names, so clients can keep the files forever.
const hashed = /[\\/]assets[\\/].*-[\w-]{8}\.\w+$/

/** Serves the built client from its folder. Each file is compressed once. */
export function staticFiles(folder: string) {
  const root = resolve(folder)
  const packed = new Map<string, { time: number, content: Buffer }>()

  async function pack(path: string, time: number, encoding: 'br' | 'gzip') {
    const key = `${encoding}:${path}`
    const known = packed.get(key)
    if (known?.time === time) return known.content
    const plain = await readFile(path)
    const content = encoding === 'br'
      ? await promisify(brotliCompress)(plain, { params: { [constants.BROTLI_PARAM_QUALITY]: QUALITY } })
      : await promisify(gzip)(plain)
    packed.set(key, { time, content })
    return content
  }

  return async function sendFile(req: IncomingMessage, res: ServerResponse) {
    try {
      const path = pathOf(req.url ?? '/', root)
      const { mtimeMs } = await stat(path)
      const type = types[extname(path)] ?? 'application/octet-stream'
      const encoding = compressible.test(type) ? acceptedEncoding(req) : undefined
      const content = encoding ? await pack(path, mtimeMs, encoding) : await readFile(path)
      if (encoding) res.setHeader('Content-Encoding', encoding)
      const part = encoding ? undefined : partOf(content, req.headers.range)
      if (part) res.setHeader('Content-Range', `bytes ${part.from}-${part.to}/${content.length}`)
      const body = part ? content.subarray(part.from, part.to + 1) : content
      res.writeHead(part ? 206 : 200, {
        'Content-Type': type,
        'Content-Length': body.length,
        'Accept-Ranges': encoding ? 'none' : 'bytes',
        'Cache-Control': hashed.test(path) ? 'public, max-age=31536000, immutable' : 'no-cache',
        'Vary': 'Accept-Encoding',
      })
      res.end(req.method === 'HEAD' ? undefined : body)
    }
    catch {
      res.writeHead(404, { 'Content-Type': 'text/plain; charset=utf-8' }).end('Not found')
    }
  }
}

/** The path of the file that an address asks for. An address that leads out of the folder is refused. */
function pathOf(url: string, root: string) {
  const name = decodeURIComponent(new URL(url, 'http://localhost').pathname)
  const path = resolve(root, `.${name.endsWith('/') ? `${name}index.html` : name}`)
  if (!path.startsWith(root + sep) || path.includes('\0')) throw new Error(`${name} is outside`)
  return path
}

function acceptedEncoding(req: IncomingMessage) {
  const accepted = String(req.headers['accept-encoding'])
  return accepted.includes('br') ? 'br' : accepted.includes('gzip') ? 'gzip' : undefined
}

/** The part of a file that a `Range` header asks for. Some phones play sounds only if they can load them in parts. */
function partOf(content: Buffer, range: string | undefined) {
  const [, from, to] = /^bytes=(\d+)-(\d*)$/.exec(range ?? '') ?? []
  if (from === undefined || Number(from) >= content.length) return undefined
  return { from: Number(from), to: Math.min(to ? Number(to) : Infinity, content.length - 1) }
}
