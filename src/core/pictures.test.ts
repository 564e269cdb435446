/*
 * Checks how `thumb` builds an address, and how the listener on `document` brings back the whole
 * picture.
 */
import { expect, it } from 'vitest'
import { defaultimg, showWholePictures, thumb } from './pictures'

it('names the smaller copy of a picture by its size', () => {
  expect(thumb('/a/b.jpg', 150)).toMatch(/^\/a\/b_\d+x\d+\.jpg$/)
  expect(['/a.b/c', 'picture', '', defaultimg].map(url => thumb(url, 150))).toEqual(['/a.b/c', 'picture', '', defaultimg])
})

it('shows the whole picture where there is no smaller copy', () => {
  showWholePictures()
  const image = document.body.appendChild(new Image())
  image.src = thumb('https://register.example/a.jpg', 150)
  // The first error strips the size from the address; the second finds none, so the address stays.
  for (let failure = 0; failure < 2; failure++) image.dispatchEvent(new Event('error'))
  expect(image.src).toBe('https://register.example/a.jpg')
})
