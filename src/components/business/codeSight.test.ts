import { expect, test } from 'vitest'
import { CodeSight } from './codeSight'

const away = '-'.repeat(20)

test.each([
  ['held still, with blurred pictures between', 'AAA--A---AAAA', 'A'],
  ['taken away and brought back', `AA${away}AA`, 'AA'],
  ['two goods in turn', 'AABBAA', 'ABA'],
  ['slips in reading', 'A-XA-YAA', 'A'],
])('goods %s', (_, pictures, counted) => {
  const sight = new CodeSight()
  expect([...pictures].filter(code => sight.enters(code === '-' ? undefined : code)).join('')).toBe(counted)
})
