import type { EditorPageBase } from '@/base/EditorPageBase'
import type { ChosenFile } from '@/base/RecordPageBase'
import { showToast } from '@/platform/feedback'
import type { GoodsImage, GoodsInfo } from '../GoodsRecord'

const MOST_PICTURES = 5

/** The pictures of the goods in the editor. The first is the main one. */
export class GoodsPictures {
  imglist: GoodsImage[] = []

  constructor(private readonly page: EditorPageBase<GoodsInfo>) {}

  /** Those on their way count. */
  get hasRoom(): boolean {
    return this.imglist.length + this.page.uploads.length < MOST_PICTURES
  }

  private markMain() {
    const [first] = this.imglist
    if (first) first.ismainpic = 1
  }

  /** From the public register: it takes the first place. */
  setMain(url: string) {
    this.imglist[0] = { ...this.imglist[0], url }
    this.markMain()
  }

  remove(image: GoodsImage) {
    this.imglist = this.imglist.filter(other => other !== image)
    this.markMain()
  }

  onChosen(images: ChosenFile[]) {
    // Chosen while others were still being read.
    if (!this.hasRoom) return showToast(`最多${MOST_PICTURES}张图片`)
    this.page.uploadNew(images, this.imglist, (files) => {
      this.imglist.push(...files)
      this.markMain()
    }, '图片上传失败')
  }
}
