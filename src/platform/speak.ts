import { onFirstTap } from './firstTap'
import { provideWebPlugin } from './plugins'

export interface SpeakPlugin {
  speak(text: string, callback: (result: unknown) => void): void
}

if ('speechSynthesis' in window) {
  // On iPhones it speaks of itself only after it has spoken within a tap, if only nothing.
  onFirstTap(() => speechSynthesis.speak(new SpeechSynthesisUtterance('')))
  let last = ''
  provideWebPlugin('speak', {
    speak(text, callback) {
      // A hundred orders that arrive together are one piece of news.
      const said = text === last && (speechSynthesis.speaking || speechSynthesis.pending)
      if (!text || said) return callback(true)
      last = text
      const speech = new SpeechSynthesisUtterance(text)
      speech.lang = 'zh-CN'
      speech.onend = () => callback(true)
      speech.onerror = () => callback(false)
      speechSynthesis.speak(speech)
    },
  } satisfies SpeakPlugin)
}
