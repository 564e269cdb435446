/** In pixels. A larger picture would only take longer to read. */
const LONGEST_SIDE = 1280

const context = document.createElement('canvas').getContext('2d', { willReadFrequently: true })!

/**
 * Draws the part of a video that the operator sees, as the video is larger than its frame. The picture is turned by
 * `degrees`, and each line stands for `squeeze` lines of the video.
 */
export function drawSeen(video: HTMLVideoElement, { degrees = 0, squeeze = 1 } = {}) {
  const { videoWidth, videoHeight, clientWidth, clientHeight } = video
  const perPixel = Math.min(videoWidth / clientWidth, videoHeight / clientHeight)
  const scale = Math.min(1, LONGEST_SIDE / perPixel / Math.max(clientWidth, clientHeight))
  const [width, height] = [clientWidth * perPixel * scale, clientHeight * perPixel * scale]

  const angle = degrees * Math.PI / 180
  const [across, along] = [Math.abs(Math.sin(angle)), Math.abs(Math.cos(angle))]
  const { canvas } = context
  canvas.width = width * along + height * across
  canvas.height = (width * across + height * along) / squeeze
  context.translate(canvas.width / 2, canvas.height / 2)
  context.scale(scale, scale / squeeze)
  context.rotate(angle)
  context.drawImage(video, -videoWidth / 2, -videoHeight / 2)
  return context
}
