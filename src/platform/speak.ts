import { onFirstTap } from './firstTap'
import { provideWebPlugin } from './plugins'

export interface SpeakPlugin {
  speak(text: string, callback: (result: unknown) => void): void
}

if ('speechSynthesis' in window) {
  // iPhones let a page speak by itself only after it has spoken within a tap. An empty text is enough.
  onFirstTap(() => speechSynthesis.speak(new SpeechSynthesisUtterance('')))
  let last = ''
  provideWebPlugin('speak', {
    speak(text, callback) {
      // When a hundred orders arrive together, the news is spoken once.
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
