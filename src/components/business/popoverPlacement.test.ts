/*
 * Checks on which side of its anchor a popover lands, and how far it may extend, on a screen of
 * 360 by 640.
 */
import { expect, it } from 'vitest'
import { placePopover } from './popoverPlacement'

// In the last case there is more room above (400) than below (210), but the panel's 120 fit below,
// so it stays there.
it.each([
  ['below its anchor, and not beyond the right edge', { left: 320, top: 10 }, { left: 180, top: 40, maxHeight: 595 }],
  ['above an anchor near the foot of the screen', { left: 10, top: 600 }, { left: 10, top: 480, maxHeight: 595 }],
  ['a little off the left edge', { left: 2, top: 10 }, { left: 5, top: 40, maxHeight: 595 }],
  ['below its anchor as long as it fits there', { left: 10, top: 400 }, { left: 10, top: 430, maxHeight: 205 }],
])('a popover is placed %s', (_name, corner, place) => {
  expect(placePopover({ ...corner, width: 30, height: 30 }, { width: 175, height: 120 }, { width: 360, height: 640 })).toEqual(place)
})
