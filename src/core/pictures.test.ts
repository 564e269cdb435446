import { expect, it } from 'vitest'
import { defaultimg, thumb } from './pictures'

it('puts the size of a smaller picture before its ending', () => {
  expect(thumb('/a/b.jpg', 150)).toMatch(/^\/a\/b_\d+x\d+\.jpg$/)
  expect(['/a.b/c', 'picture', '', defaultimg].map(url => thumb(url, 150))).toEqual(['/a.b/c', 'picture', '', defaultimg])
})
