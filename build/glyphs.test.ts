import { expect, it } from 'vitest'
import { glyphNames } from './glyph-names'
import { drawGlyphSheet } from './glyphs'

it('draws each of the 131 glyphs once', () => {
  const ids = [...drawGlyphSheet().matchAll(/<symbol id="([^"]+)"[^>]*>(?=<(?:path|circle|rect))/g)].map(match => match[1])
  expect(new Set(ids).size).toBe(131)
  expect(ids).toEqual(Object.keys(glyphNames))
})

it('names the glyph whose shape is missing', () => {
  expect(() => drawGlyphSheet({ sousuo: 'no-such-shape' })).toThrow(/"sousuo".*"no-such-shape"/)
})
