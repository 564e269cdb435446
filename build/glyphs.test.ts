/*
 * Checks that glyphs resolve to path data and that errors name the glyph.
 */
import { expect, it } from 'vitest'
import { glyphShapes } from './glyphs'

it('draws each glyph', () => {
  // The optional blank marks a filled shape.
  expect(Object.entries(glyphShapes()).filter(([, path]) => !/^ ?M[\d.]/.test(path))).toEqual([])
})

it('names the glyph whose shape is missing', () => {
  expect(() => glyphShapes({ sousuo: 'no-such-shape' })).toThrow(/"sousuo".*"no-such-shape"/)
})
