import { showToast } from './feedback'
import { getPlatform } from './system'

interface ImageChoice {
  /** How many pictures may be chosen at most. */
  count?: number
  /** "original", "compressed"; an empty list allows both. */
  sizeType?: string[]
  /** "camera", "album"; an empty list allows both. */
  sourceType?: string[]
}

const LONGEST_SIDE = 1920

/** Gives the pictures that the operator takes or picks; none when they cancel. */
export async function chooseImages({ count = 9, sizeType = [], sourceType = [] }: ImageChoice = {}): Promise<File[]> {
  const camera = sourceType.length > 0 && !sourceType.includes('album')
  // On a computer the browser takes no pictures: it would ask for a file instead.
  if (camera && getPlatform() === 'web') {
    showToast('此设备不能拍照，请从相册选择')
    return []
  }
  const files = await askFiles(camera, count > 1)
  if (files.length > count) showToast(`一次最多选择${count}张图片`)
  const taken = files.slice(0, count)
  return sizeType.length && !sizeType.includes('original') ? Promise.all(taken.map(compress)) : taken
}

function askFiles(camera: boolean, multiple: boolean): Promise<File[]> {
  const input = document.createElement('input')
  Object.assign(input, { type: 'file', accept: 'image/*', multiple, hidden: true })
  if (camera) input.capture = 'environment'
  // Some browsers drop an input that isn't part of the document before its files are chosen.
  document.body.append(input)
  return new Promise((resolve) => {
    const answer = () => {
      input.remove()
      resolve([...input.files ?? []])
    }
    input.addEventListener('change', answer)
    input.addEventListener('cancel', answer)
    input.click()
  })
}

/** Gives a smaller copy, or the file itself where the browser can't draw it or can't make it smaller. */
async function compress(file: File): Promise<File> {
  try {
    const picture = await createImageBitmap(file)
    const scale = Math.min(1, LONGEST_SIDE / Math.max(picture.width, picture.height))
    const canvas = document.createElement('canvas')
    canvas.width = Math.round(picture.width * scale)
    canvas.height = Math.round(picture.height * scale)
    canvas.getContext('2d')!.drawImage(picture, 0, 0, canvas.width, canvas.height)
    const copy = await new Promise<Blob | null>(resolve => canvas.toBlob(resolve, 'image/jpeg', 0.85))
    return copy && copy.size < file.size ? new File([copy], file.name.replace(/\.\w+$/, '.jpg'), { type: copy.type }) : file
  }
  catch {
    return file
  }
}
