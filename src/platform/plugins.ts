declare global {
  interface Window {
    /** Device plugins of an app that wraps these pages, by name. */
    tallyfenPlugins?: Record<string, object | undefined>
  }
}

const webPlugins = new Map<string, object>()

/** Registers what the browser itself can do in place of a device plugin. */
export function provideWebPlugin(name: string, plugin: object) {
  webPlugins.set(name, plugin)
}

/** The device's own plugin of that name, else the browser's, else nothing. */
export function findPlugin<T extends object>(name: string): T | undefined {
  return (window.tallyfenPlugins?.[name] ?? webPlugins.get(name)) as T | undefined
}
