import { expect, it } from 'vitest'
import { glyphShapes } from './glyphs'

it('draws each of the 131 glyphs', () => {
  const shapes = Object.values(glyphShapes())
  expect(shapes.length).toBe(131)
  expect(shapes.filter(path => !/^ ?M[\d.]/.test(path))).toEqual([])
})

it('names the glyph whose shape is missing', () => {
  expect(() => glyphShapes({ sousuo: 'no-such-shape' })).toThrow(/"sousuo".*"no-such-shape"/)
})
