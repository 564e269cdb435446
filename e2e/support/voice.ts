import type { Page } from '@playwright/test'

interface Heard { instances: { onresult(event: object): void }[] }

/** Replaces the speech recognition of the browser, which then hears only what the test says. */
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

/** Speaks to one of the recognitions that the page has started, counted from 0, or from -1 backwards. */
export const say = (page: Page, at: number, transcript: string) => page.evaluate(([at, transcript]) => {
  const { instances } = window as unknown as Heard
  instances.at(at)!.onresult({ results: [[{ transcript }]] })
}, [at, transcript] as const)
