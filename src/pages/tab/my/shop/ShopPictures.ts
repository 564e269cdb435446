/** A place for an advertising picture, as the service stores it. */
interface Slot {
  url: string
  /** The place holds a picture. */
  ishowadd?: boolean
  /** The place is empty. */
  ishowdelete?: boolean
  [more: string]: unknown
}

/** The shop's pictures, as the service stores them. Fields unknown here go back unchanged. */
interface DisplayRecord {
  logo?: string
  imgs?: Slot[]
  b2cimgs?: { url: string }[]
  [more: string]: unknown
}

const PLACES = 4

/** The pictures of the online shop: its logo and up to four advertising pictures. Removing one leaves its place free. */
export class ShopPictures {
  readonly display: DisplayRecord & { logo: string, imgs: Slot[] }
  /** The digests of the files chosen since the page opened, each at the place of its picture. */
  private readonly digests: string[] = []

  constructor(display: DisplayRecord) {
    const logo = display.logo ?? ''
    const slots = [...display.imgs ?? []]
    while (slots.length < PLACES) slots.push({ url: '', show: true, order: slots.length + 1, isempty: false, urlsrc: '' })
    this.display = {
      ...display, logo, b2cimgs: display.b2cimgs ?? [{ url: '' }], showlogo: logo !== '', hidelogo: logo === '',
      imgs: slots.map(slot => ({ ...slot, ishowadd: slot.ishowadd ?? Boolean(slot.url), ishowdelete: slot.ishowdelete ?? !slot.url })),
    }
  }

  get hasRoom(): boolean {
    return this.display.imgs.filter(({ ishowadd }) => ishowadd).length < PLACES
  }

  setLogo(url: string) {
    Object.assign(this.display, { logo: url, showlogo: true, hidelogo: false })
  }

  has(digest: string): boolean {
    return digest !== '' && this.digests.includes(digest)
  }

  add(url: string, digest: string) {
    const place = this.display.imgs.findIndex(({ ishowadd }) => !ishowadd)
    if (place >= 0) this.put(place, url, digest)
  }

  remove(place: number) {
    this.put(place, '', '')
  }

  private put(place: number, url: string, digest: string) {
    Object.assign(this.display.imgs[place]!, { url, [`url${place}`]: url, ishowadd: url !== '', ishowdelete: url === '' })
    this.digests[place] = digest
  }
}
