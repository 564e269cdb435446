import type { IncomingMessage } from 'node:http'

/** A request that isn't a valid call. It is answered with this HTTP status; a refused call is answered with 200. */
export class BadRequest extends Error {
  constructor(readonly status: number, message: string) {
    super(message)
  }
}

export async function readBody(req: IncomingMessage, limit: number): Promise<Buffer> {
  const chunks: Buffer[] = []
  let size = 0
  for await (const chunk of req as AsyncIterable<Buffer>) {
    size += chunk.length
    if (size > limit) throw new BadRequest(413, '提交的内容过大')
    chunks.push(chunk)
  }
  return Buffer.concat(chunks)
}

export interface UploadedFile {
  name: string
  type: string
  content: Buffer
}

/** The first file of a multipart form, which Node's own `Response` can parse. */
export async function readFile(req: IncomingMessage, limit: number): Promise<UploadedFile> {
  const body = await readBody(req, limit)
  const form = await new Response(new Uint8Array(body), {
    headers: { 'content-type': req.headers['content-type'] ?? '' },
  }).formData().catch(() => undefined)
  for (const value of form?.values() ?? []) {
    if (typeof value === 'string') continue
    return { name: value.name, type: value.type, content: Buffer.from(await value.arrayBuffer()) }
  }
  throw new BadRequest(400, '没有收到文件')
}
