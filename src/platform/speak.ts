import { provideWebPlugin } from './plugins'

export interface SpeakPlugin {
  speak(text: string, callback: (result: unknown) => void): void
}

if ('speechSynthesis' in window) {
  provideWebPlugin('speak', {
    speak(text, callback) {
      if (!text) return callback(true)
      const speech = new SpeechSynthesisUtterance(text)
      speech.lang = 'zh-CN'
      speech.onend = () => callback(true)
      speech.onerror = () => callback(false)
      speechSynthesis.speak(speech)
    },
  } satisfies SpeakPlugin)
}
