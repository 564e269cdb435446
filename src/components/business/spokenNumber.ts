import { onScopeDispose, shallowRef } from 'vue'
import { listen } from '@/platform/speech'

/**
 * `speak` listens until something is said and gives the text to `take`; called again, it starts over.
 * `turned` is called whenever the microphone goes on or off.
 */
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
    const attempt = hearing.value = new AbortController()
    turned(true)
    const text = await listen({ signal: attempt.signal })
    if (hearing.value !== attempt) return
    endSpeech()
    if (text) take(text)
  }
  return { hearing, speak, endSpeech }
}
