/*
 * Runs the plugin against a fake speech engine, whose `pending` flag decides whether a repeated
 * text is dropped.
 */
import { expect, test, vi } from 'vitest'
import { findPlugin } from './plugins'
import type { SpeakPlugin } from './speak'

test('news of the same kind that arrive together are spoken once, later ones again', async () => {
  const engine = { speaking: false, pending: false, speak: vi.fn(() => engine.pending = true) }
  vi.stubGlobal('speechSynthesis', engine)
  vi.stubGlobal('SpeechSynthesisUtterance', class { constructor(readonly text: string) {} })
  // Loaded after the stubs, because the module looks for `speechSynthesis` once, while it loads.
  await import('./speak')
  const say = (text: string) => findPlugin<SpeakPlugin>('speak')!.speak(text, () => {})
  for (let orders = 0; orders < 100; orders++) say('您有新的商城订单!')
  expect(engine.speak).toHaveBeenCalledOnce()
  say('您有2条新消息，请注意查收！')
  expect(engine.speak).toHaveBeenCalledTimes(2)
  // With nothing pending or speaking, the same text is spoken again.
  engine.pending = false
  say('您有2条新消息，请注意查收！')
  expect(engine.speak).toHaveBeenCalledTimes(3)
})
