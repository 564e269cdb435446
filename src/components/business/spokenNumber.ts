import { onScopeDispose, shallowRef } from 'vue'
import { listen } from '@/platform/speech'

/** Listens for a number; a second call begins anew. `turned` tells whenever the microphone goes on or off. */
export function useSpokenNumber(take: (text: string) => void, turned: (on: boolean) => void) {
  const hearing = shallowRef<AbortController>()

  function endSpeech() {
    if (!hearing.value) return
    hearing.value.abort()
    hearing.value = undefined
    turned(false)
  }
  onScopeDispose(endSpeech)

  async function speak() {
    endSpeech()
    const mine = hearing.value = new AbortController()
    turned(true)
    const text = await listen({ signal: mine.signal })
    if (hearing.value !== mine) return
    endSpeech()
    if (text) take(text)
  }
  return { hearing, speak, endSpeech }
}
