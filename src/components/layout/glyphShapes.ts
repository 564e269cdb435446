import { shallowRef } from 'vue'

/** The shapes of all icons by name. They are loaded when the first icon is drawn, as the login page needs none. */
export const glyphShapes = shallowRef<Record<string, string>>({})
let loading = false

export async function loadGlyphs() {
  if (loading) return
  loading = true
  try {
    glyphShapes.value = (await import('virtual:glyphs')).default
  }
  catch {
    // Without a network the next icon tries again.
    loading = false
  }
}
