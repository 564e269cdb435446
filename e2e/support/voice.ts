import type { Page } from '@playwright/test'

interface Heard { instances: { onresult(event: object): void }[] }

/** The browser hears only what the test says. */
export const hearOnly = (page: Page) => page.addInitScript(() => {
  const instances: object[] = []
  Object.assign(window, {
    instances,
    SpeechRecognition: class {
      onend = () => {}
      constructor() { instances.push(this) }
      start() {}
      stop() {}
      abort() { this.onend() }
    },
  })
})

/** Into the microphone that was opened as the `at`th, from the end where negative. */
export const say = (page: Page, at: number, transcript: string) => page.evaluate(([at, transcript]) => {
  const { instances } = window as unknown as Heard
  instances.at(at)!.onresult({ results: [[{ transcript }]] })
}, [at, transcript] as const)
