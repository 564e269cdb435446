declare global {
  interface Window {
    /** Device plugins of an app that wraps these pages, by name. */
    tallyfenPlugins?: Record<string, object | undefined>
  }
}

const webWays = new Map<string, object>()

/** What the web itself can do in place of a device plugin. */
export function provideWebPlugin(name: string, plugin: object) {
  webWays.set(name, plugin)
}

/** The device's own plugin of that name, else the web's way, else nothing. */
export function findPlugin<T extends object>(name: string): T | undefined {
  return (window.tallyfenPlugins?.[name] ?? webWays.get(name)) as T | undefined
}
