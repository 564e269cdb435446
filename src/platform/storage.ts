/** Values that the device would not store, because its storage is full or forbidden. They last as long as the app runs. */
const unkept = new Map<string, string>()

function rawText(key: string): string | null {
  const text = unkept.get(key)
  if (text !== undefined) return text
  try {
    return localStorage.getItem(key)
  }
  catch {
    return null
  }
}

/** The stored text or record; the empty text when there is none or it is damaged. */
export function readStored<T = string>(key: string): T | '' {
  try {
    return JSON.parse(rawText(key) ?? '""') as T ?? ''
  }
  catch {
    return ''
  }
}

export function writeStored(key: string, value: unknown) {
  const text = JSON.stringify(value)
  // Other windows of the app would take an entry that vanishes for a moment for a removed one.
  if (text !== undefined && !unkept.has(key) && rawText(key) === text) return
  // Removing the old entry first makes room, and it can't come back at the next start if storing the new one fails.
  removeStored(key)
  if (text === undefined) return
  try {
    localStorage.setItem(key, text)
  }
  catch {
    unkept.set(key, text)
  }
}

export function removeStored(key: string) {
  unkept.delete(key)
  try {
    localStorage.removeItem(key)
  }
  catch {
    // Where storage is forbidden, there is nothing to remove either.
  }
}
