import { unitsToPixels } from '@/platform/system'
import { DeviceInfo } from './device'

/** The picture for records without one. */
export const defaultimg = '/static/img/defaultimg.png'

/** The address of a smaller copy of a picture, `size` layout units wide and high. */
export function thumb(url: string | undefined, size: number): string {
  if (!url || url === defaultimg) return url ?? ''
  const dot = url.lastIndexOf('.')
  if (dot <= url.lastIndexOf('/')) return url
  const pixels = Math.floor(unitsToPixels(size) * DeviceInfo.pixelRatio)
  return `${url.slice(0, dot)}_${pixels}x${pixels}${url.slice(dot)}`
}

/** Shows the whole picture where there is no smaller copy, as on other hosts, such as that of a barcode register. */
export function showWholePictures() {
  document.addEventListener('error', ({ target }) => {
    if (!(target instanceof HTMLImageElement)) return
    const whole = target.src.replace(/_\d+x\d+(\.[^./]+)$/, '$1')
    if (whole !== target.src) target.src = whole
  }, true)
}

export const goodsPicture = (url: string | undefined, size: number) => thumb(url, size) || defaultimg
