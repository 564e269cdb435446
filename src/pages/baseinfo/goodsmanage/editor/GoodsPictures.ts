import type { EditorPageBase } from '@/base/EditorPageBase'
import type { ChosenFile } from '@/base/RecordPageBase'
import type { GoodsImage, GoodsInfo } from '../GoodsRecord'

export const MOST_PICTURES = 5

/** The pictures of the goods in the editor. The first is the main one. */
export class GoodsPictures {
  imglist: GoodsImage[] = []

  constructor(private readonly page: EditorPageBase<GoodsInfo>) {}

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
    this.page.uploadNew(images, this.imglist, (files) => {
      this.imglist.push(...files)
      this.markMain()
    }, '图片上传失败')
  }
}
