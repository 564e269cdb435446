import type { EditorPageBase } from '@/base/EditorPageBase'
import { showToast } from '@/platform/feedback'
import request from '@/services/request'
import type { GoodsImage, GoodsInfo } from '../GoodsRecord'

export const MOST_PICTURES = 5

interface ChosenImage { tempPath: string, md5: string }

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
    this.page.setDataChanged(true)
  }

  onChosen(images: ChosenImage[]) {
    const known = new Set(this.imglist.map(({ md5 }) => md5))
    const fresh = images.filter(({ md5 }) => !known.has(md5))
    if (fresh.length < images.length) showToast('已过滤重复文件')
    if (fresh.length) this.page.hold(this.upload(fresh))
  }

  private async upload(images: ChosenImage[]) {
    this.page.setDataChanged(true)
    try {
      this.imglist.push(...await request.uploader(images))
      this.markMain()
    }
    catch (error) {
      this.page.showFailure(error, '图片上传失败')
      throw error
    }
  }
}
