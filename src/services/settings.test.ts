/*
 * Loads the settings from a stubbed fetch and checks which addresses the app ends up with. The
 * settings module keeps its result and its pending load in module variables, so each test imports
 * it anew after the module reset.
 */
import { beforeEach, expect, it, vi } from 'vitest'

const fetched = vi.fn<() => Promise<Response>>()

beforeEach(() => {
  vi.resetModules()
  fetched.mockReset()
  vi.stubGlobal('fetch', fetched)
})

const own = {
  service: `${location.origin}/api.qx`,
  print: location.origin,
  socket: `${location.origin}/`,
  version: `${location.origin}/version.txt`,
  sharePicture: `${location.origin}/static/logo.png`,
  servicePhone: '',
  printBox: { username: '', password: '' },
}

// In the last case the print address loses its closing slash, the socket falls back to the page's
// origin because 5 is no text, and the missing password becomes an empty text.
it.each([
  ['a missing file', 404, '', own],
  ['a broken file', 200, '{"service":', own],
  ['the start page in its place', 200, '<!doctype html>', own],
  ['a file that names some of them', 200, '{"service":"https://a.example/x/api.qx","print":"https://p.example/","socket":5,"servicePhone":"400-1","printBox":{"username":"user"}}', {
    ...own, service: 'https://a.example/x/api.qx', print: 'https://p.example', servicePhone: '400-1', printBox: { username: 'user', password: '' },
  }],
])('the app has its addresses with %s', async (_name, status, text, expected) => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  fetched.mockResolvedValue(new Response(text, { status }))
  const { getSettings, loadSettings } = await import('./settings')
  // The second call gets the promise of the first, hence the single fetch expected below.
  await Promise.all([loadSettings(), loadSettings()])
  expect(getSettings()).toEqual(expected)
  expect(fetched).toHaveBeenCalledOnce()
})

it('the file is read again after a start without network, and doesn\'t count as missing', async () => {
  // A failed load drops its stored promise, so the second call fetches again.
  fetched.mockRejectedValueOnce(new TypeError())
  fetched.mockResolvedValueOnce(new Response('{"service":"https://a.example/api.qx"}'))
  const { getSettings, loadSettings } = await import('./settings')
  await expect(loadSettings()).rejects.toThrow()
  await loadSettings()
  expect(getSettings().service).toBe('https://a.example/api.qx')
})
