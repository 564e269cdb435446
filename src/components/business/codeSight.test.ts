/*
 * Plays strings to CodeSight as pictures, one character each with a dash for no code, and joins
 * the codes that count.
 */
import { expect, test } from 'vitest'
import { CodeSight } from './codeSight'

/**
 * At 50 ms a picture, the next read comes 21 pictures and 1050 ms after the last, past both
 * limits.
 */
const away = '-'.repeat(20)

test.each<[string, string, string, number?]>([
  ['held still, with blurred pictures in between, counts once', 'AAA--A---AAAA', 'A'],
  ['taken away and brought back counts twice', `AA${away}AA`, 'AA'],
  ['followed by another one and shown again counts each time', 'AABBAA', 'ABA'],
  ['misread now and then counts once', 'A-XA-YAA', 'A'],
  ['read by a slow phone counts once', 'AA--AA', 'A', 500],
])('a product %s', (_, pictures, counted, pace = 50) => {
  const sight = new CodeSight()
  const enters = (code: string, at: number) => sight.enters(code === '-' ? undefined : code, at * pace)
  expect([...pictures].filter(enters).join('')).toBe(counted)
})
