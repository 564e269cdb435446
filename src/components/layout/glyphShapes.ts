import { shallowRef } from 'vue'

/** Empty until the first icon asks for them: the login page has none. */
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
