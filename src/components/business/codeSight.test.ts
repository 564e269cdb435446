import { expect, test } from 'vitest'
import { CodeSight } from './codeSight'

const away = '-'.repeat(20)

test.each<[string, string, string, number?]>([
  ['held still, with blurred pictures between', 'AAA--A---AAAA', 'A'],
  ['taken away and brought back', `AA${away}AA`, 'AA'],
  ['two goods in turn', 'AABBAA', 'ABA'],
  ['slips in reading', 'A-XA-YAA', 'A'],
  ['on a slow phone', 'AA--AA', 'A', 500],
])('goods %s', (_, pictures, counted, pace = 50) => {
  const sight = new CodeSight()
  const enters = (code: string, at: number) => sight.enters(code === '-' ? undefined : code, at * pace)
  expect([...pictures].filter(enters).join('')).toBe(counted)
})
