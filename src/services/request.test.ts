/*
 * Runs the real Request against a stubbed fetch that notes service calls in `sent` and leaves them
 * pending until a test answers, fails or aborts them. Tests so decide when replies arrive and in
 * which order, which is how late answers, time limits and repeated sign-outs are checked. The
 * session, the device storage and the toast are shared by all tests, so they are reset before each
 * one. A test has to wait for its call to appear in `sent` before it can answer it.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { relaunchPage } from '@/core/navigation'
import { feedback, hideLoading, showLoading } from '@/platform/feedback'
import { holdFile } from '@/platform/files'
import { readStored, writeStored } from '@/platform/storage'
import { NoAnswer } from './ApiResult'
import { baseinfoService } from './baseinfoService'
import { goodsService } from './goodsService'
import { Request } from './request'

vi.mock('@/core/navigation', () => ({ relaunchPage: vi.fn() }))

interface Sent {
  url: string
  body: unknown
  answer(status: number, body: unknown): void
  fail(): void
}

let sent: Sent[]

beforeEach(() => {
  sent = []
  localStorage.clear()
  Request.clearToken()
  vi.mocked(relaunchPage).mockClear()
  showLoading()
  hideLoading()
  vi.stubGlobal('fetch', (url: string, init: RequestInit) => new Promise<Response>((resolve, reject) => {
    // Answered at once and not noted, so that `sent` counts calls to the service and not the
    // loading of the settings.
    if (url.endsWith('/settings.json')) return resolve(new Response('', { status: 404 }))
    // The stub never settles by itself: without this, an aborted call would stay pending for good.
    init.signal?.addEventListener('abort', () => reject(new DOMException('', 'AbortError')))
    sent.push({
      url,
      body: init.body,
      answer: (status, body) => resolve(new Response(typeof body === 'string' ? body : JSON.stringify(body), { status })),
      fail: () => reject(new TypeError('Failed to fetch')),
    })
  }))
})

/**
 * A request isn't out yet when `post` returns, because `exchange` first waits for the settings.
 */
function calls(count: number) {
  return vi.waitFor(() => expect(sent.length).toBe(count), { interval: 1 })
}

/** Sends a call and gives it back once it is on its way. */
async function call(data: object = {}, options = {}) {
  const count = sent.length
  // Both endings become a plain record, so a rejection is handled from the start. The promise is
  // returned inside an object, as `call` would otherwise wait for the answer that the test has yet
  // to give.
  const outcome = Request.post('qx.some.method', data, options).then(reply => ({ reply }), (error: unknown) => ({ error }))
  await calls(count + 1)
  return { ...sent.at(-1)!, outcome }
}

describe('a call', () => {
  it.each([['post', ''], ['store', '没有收到服务器的答复，可能已经完成']] as const)('without an answer ends after five minutes: %s', async (way, msg) => {
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
    try {
      const outcome = Request[way]('qx.some.method').catch((error: unknown) => error)
      // Lets promises run until the request is out without moving the faked clock, so that the 299
      // seconds count from the sending.
      while (!sent.length) await Promise.resolve()
      // Clearing the books of a large company, or a report over years, may take minutes.
      vi.advanceTimersByTime(299_000)
      expect(await Promise.race([outcome, 'waits'])).toBe('waits')
      vi.advanceTimersByTime(1000)
      // `post` rejects with the empty message of NoAnswer, which `store` replaces with its warning
      // that the work may be done.
      expect(await outcome).toMatchObject({ type: 'error', msg })
    }
    finally {
      vi.useRealTimers()
    }
  })

  // The goods calls hand `figures` to `post` as their options. These are spread after the default
  // of 300 seconds, so a limit in them wins.
  it.each([
    ['a scanned code', () => goodsService.SearchGoodsByBarcodes({ barcodes: '690' })],
    ['a spoken name', () => goodsService.getSelectorGoodsList({})],
    ['the details of a dealer', () => baseinfoService.getDealerInfo({ did: 1 })],
  ])('for which a bill waits ends after 20 seconds: %s', async (_, read) => {
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
    try {
      let outcome: unknown = 'waits'
      read().catch((error: unknown) => outcome = error)
      // The async variant also runs promises between timers, which the call needs to get past the
      // settings and be sent.
      await vi.advanceTimersByTimeAsync(19_000)
      expect(outcome).toBe('waits')
      await vi.advanceTimersByTimeAsync(1000)
      expect(outcome).toBeInstanceOf(NoAnswer)
    }
    finally {
      vi.useRealTimers()
    }
  })

  it('carries method, session and client in this order, and its data as they were at the call', async () => {
    Request.setToken('id+1', 'a&b')
    const data = { qty: 0, name: '甲 乙', none: undefined }
    const outcome = Request.post('qx.some.method', data)
    // `post` makes its JSON before it waits for anything, so the body still holds 0. The undefined
    // field drops out of the JSON.
    data.qty = 5
    await calls(1)
    expect(sent[0]!.url).toBe(`${location.origin}/api.qx?___method=qx.some.method&s=id%2B1&tok=a%26b&v=${Request.appVersion}&from=tfmobile&platform=web&pagetype=erp&sub_platform=app`)
    expect(sent[0]!.body).toBe('__postdata=%7B%22qty%22%3A0%2C%22name%22%3A%22%E7%94%B2%20%E4%B9%99%22%7D')
    sent[0]!.answer(200, { type: 'normal', data: [1] })
    expect(await outcome).toEqual({ type: 'normal', reqid: '', msg: '', data: [1] })
  })

  // `shown` tells whether a toast has already told the operator. null and [] are valid JSON but no
  // records, so they count as a wrong format just like the error page.
  it.each([
    ['a server error', 500, '', { type: 'error', msg: '网络错误', shown: true }, '网络错误'],
    ['an error page', 200, '<html>', { type: 'error', msg: '服务器端返回错误格式', shown: false }, ''],
    ['JSON null', 200, 'null', { type: 'error', msg: '服务器端返回错误格式', shown: false }, ''],
    ['JSON that is no record', 200, '[]', { type: 'error', msg: '服务器端返回错误格式', shown: false }, ''],
    ['a refusal', 200, { type: 'negative_stock_error', msg: '库存不足', data: [7] }, { type: 'negative_stock_error', msg: '库存不足', data: [7], shown: true }, '库存不足'],
    ['a refusal without a word', 200, { type: 'error' }, { type: 'error', msg: '', shown: false }, ''],
  ])('fails on %s', async (_name, status, body, error, toast) => {
    const { answer, outcome } = await call()
    answer(status, body)
    expect(await outcome).toMatchObject({ error })
    expect(feedback.notice.text).toBe(toast)
  })

  it('fails without a message when no answer comes', async () => {
    // `exchange` swallows the network error and throws a NoAnswer with an empty message instead.
    const { fail, outcome } = await call()
    fail()
    expect(await outcome).toMatchObject({ error: { type: 'error', msg: '', shown: false } })
    expect(feedback.notice.text).toBe('')
  })

  it.each([
    [false, '没有网络，请连接后重试', false],
    [true, '没有收到服务器的答复，可能已经完成', true],
  ])('that stores something and gets no answer, with a network: %s, says "%s"', async (onLine, msg, maybeStored) => {
    // Once is enough: `store` reads onLine a single time, before it sends. Offline with an empty
    // message means that nothing went out, so the error is a plain ApiResult and no NoAnswer.
    vi.spyOn(navigator, 'onLine', 'get').mockReturnValueOnce(onLine)
    const outcome = Request.store('qx.some.method').catch((error: unknown) => error)
    await calls(1)
    sent[0]!.fail()
    const error = await outcome
    expect(error).toMatchObject({ type: 'error', msg })
    expect(error instanceof NoAnswer).toBe(maybeStored)
  })

  it('shows nothing after its caller has ended it', async () => {
    const waiting = new AbortController()
    const { outcome } = await call({}, { signal: waiting.signal })
    waiting.abort()
    // The signal is checked before the missing reply, so the caller gets "abort" and not a
    // NoAnswer.
    expect(await outcome).toMatchObject({ error: { type: 'abort', shown: true } })
  })
})

describe('a session', () => {
  it('opens only with both its keys', () => {
    Request.setToken('s1', 't1')
    // One empty or missing key is enough to be ignored: neither s2 nor t2 may replace its half of
    // the open session.
    Request.setToken('s2', '')
    Request.setToken(undefined, 't2')
    expect(Request.getTokenString()).toBe('&s=s1&tok=t1')
    expect([readStored('s'), readStored('token'), readStored('tokstr')]).toEqual(['s1', 't1', '&s=s1&tok=t1'])
  })

  it.each([
    { type: 'logoff' },
    { type: 'error', msg: '用户已退出登录，请重新登录' },
  ])('ends once, however many calls are answered with $type', async (reply) => {
    Request.setToken('s1', 't1')
    writeStored('_pwdsign', 'x')
    // All three calls are sent with the same session object before the first answer comes.
    const pending = [await call(), await call(), await call()]
    pending.forEach(({ answer }) => answer(200, reply))
    for (const { outcome } of pending) expect(await outcome).toMatchObject({ error: { type: 'logoff', msg: '' } })
    // The first answer ends the session. The other two then find that their sender is no longer
    // the present session, and are rejected before they are read.
    expect(relaunchPage).toHaveBeenCalledExactlyOnceWith({ name: 'login', data: {} })
    // `_pwdsign` goes as well: once the keys are removed, storage and session are both empty and
    // so still match, which lets clearLocalStorage proceed.
    expect([Request.getTokenString(), readStored('tokstr'), readStored('_pwdsign')]).toEqual(['', '', ''])
    expect(feedback.notice.text).toBe('')
  })

  it.each([
    [200, { type: 'logoff' }],
    [200, { type: 'normal', data: 'of the one before' }],
    [200, { type: 'error', msg: '单据不存在' }],
    [500, ''],
  ])('is not disturbed by a late answer to the session before: %i %j', async (status, reply) => {
    Request.setToken('s1', 't1')
    const { answer, outcome } = await call()
    // Puts a new session object in place. `exchange` compares objects, so even a normal reply to
    // the first call is rejected, without a toast.
    Request.setToken('s2', 't2')
    answer(status, reply)
    expect(await outcome).toMatchObject({ error: { shown: true } })
    expect(Request.s).toBe('s2')
    expect(relaunchPage).not.toHaveBeenCalled()
    expect(feedback.notice.text).toBe('')
  })
})

describe('an upload', () => {
  const files = () => ['a.png', 'b.png'].map(name => ({ tempPath: holdFile(new File([name], name)) }))

  it('gives the replies in the order of the files, whichever comes first', async () => {
    // The entry without a path is dropped, hence two calls for three entries.
    const replies = Request.uploader([...files(), {}])
    await calls(2)
    expect(((sent[1]!.body as FormData).get('file') as File).name).toBe('b.png')
    sent[1]!.answer(200, { url: '/b' })
    sent[0]!.answer(200, { url: '/a' })
    expect(await replies).toEqual([{ url: '/a' }, { url: '/b' }])
  })

  // An upload succeeds only with status 200 and a url that isn't empty. The first case has a url
  // but the wrong status; the message comes from the reply, if it has one.
  it.each([
    [500, { url: '/a' }, ''],
    [200, { type: 'error', msg: '文件太大' }, '文件太大'],
    [200, 'null', ''],
  ])('fails with %i %j', async (status, reply, msg) => {
    // A single file may be passed without an array.
    const replies = Request.uploader(files()[0]!)
    await calls(1)
    sent[0]!.answer(status, reply)
    await expect(replies).rejects.toMatchObject({ type: 'error', msg })
  })
})
