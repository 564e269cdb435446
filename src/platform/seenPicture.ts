/** More would only take longer. */
const LONGEST_SIDE = 1280

const context = document.createElement('canvas').getContext('2d', { willReadFrequently: true })!

/**
 * Draws what an operator sees of a video that is larger than its frame. `squeeze` makes one line of
 * several, `turned` lays the picture on its side.
 */
export function drawSeen(video: HTMLVideoElement, { squeeze = 1, turned = false } = {}) {
  const { videoWidth, videoHeight, clientWidth, clientHeight } = video
  const perPixel = Math.min(videoWidth / clientWidth, videoHeight / clientHeight)
  const [width, height] = [clientWidth * perPixel, clientHeight * perPixel]
  const scale = Math.min(1, LONGEST_SIDE / Math.max(width, height))
  const flat = scale / squeeze

  context.canvas.width = (turned ? height : width) * scale
  context.canvas.height = (turned ? width : height) * flat
  if (turned) context.setTransform(0, -flat, scale, 0, 0, width * flat)
  else context.setTransform(scale, 0, 0, flat, 0, 0)
  context.drawImage(video, (width - videoWidth) / 2, (height - videoHeight) / 2)
  return context
}
