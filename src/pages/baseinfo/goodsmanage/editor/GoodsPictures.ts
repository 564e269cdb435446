import type { EditorPageBase } from '@/base/EditorPageBase'
import type { ChosenFile } from '@/base/RecordPageBase'
import { showToast } from '@/platform/feedback'
import type { GoodsImage, GoodsInfo } from '../GoodsRecord'

const MOST_PICTURES = 5

/** The pictures of the product in the editor. The first one is the main picture. */
export class GoodsPictures {
  imglist: GoodsImage[] = []

  constructor(private readonly page: EditorPageBase<GoodsInfo>) {}

  /** Pictures that are still being uploaded count, too. */
  get hasRoom(): boolean {
    return this.imglist.length + this.page.uploads.length < MOST_PICTURES
  }

  private markMain() {
    const [first] = this.imglist
    if (first) first.ismainpic = 1
  }

  /** Puts the picture from the public register in the first place. */
  setMain(url: string) {
    this.imglist[0] = { ...this.imglist[0], url }
    this.markMain()
  }

  remove(image: GoodsImage) {
    this.imglist = this.imglist.filter(other => other !== image)
    this.markMain()
  }

  onChosen(images: ChosenFile[]) {
    // While this picture was being read, another one may have taken the last place.
    if (!this.hasRoom) return showToast(`最多${MOST_PICTURES}张图片`)
    this.page.uploadNew(images, this.imglist, (files) => {
      this.imglist.push(...files)
      this.markMain()
    }, '图片上传失败')
  }
}
