/*
 * Loads the settings of the company's online shop, lets the operator edit them and sends them
 * back. The texts in `values` and the `pictures` wait for `onSave`, while each switch in `config`
 * goes to the service as soon as it is moved. Two settings arrive as JSON text; their other fields
 * are kept and returned with the edited ones, as the service replaces nothing by itself here.
 * Saving and switching first pass the check in `mayChange`.
 */
import { RecordPageBase } from '@/base/RecordPageBase'
import { config as session } from '@/core/config'
import { PowerType } from '@/core/records'
import type { PageQuery } from '@/platform/pages'
import { ApiResult } from '@/services/ApiResult'
import { Request } from '@/services/request'
import { getSettings } from '@/services/settings'
import { type ShopSettings, shopService } from '@/services/shopService'
import { user } from '@/services/user'
import { tools } from '@/device/tools'
import { ShopPictures } from './ShopPictures'

/** A contact may come from another client, with a number as its phone and null as its address. */
interface Contact { username?: unknown, tel?: unknown, addr?: unknown, address?: unknown }
interface ChosenImage { tempPath: string, md5: string }

const SHOP = 53
const nobody = { username: '', tel: '', addr: '' }
const selectList = ['有货/无货', '实物库存', '不展示库存'].map((label, index) => ({ index, label, fullname: label }))
/**
 * Makes text of whatever the service sent: null and undefined become empty, and a phone stored as
 * a number gets the `length` that `onSave` checks.
 */
const written = (value: unknown) => String(value ?? '')

/** How the company's online shop presents itself, and whether strangers may visit it and order there. */
export class ShopSet extends RecordPageBase {
  readonly selectList = selectList
  readonly switches = { shopmanage: '店铺开关', visitorvisits: '允许游客访问', visitororders: '允许游客下单' }
  /** The open tab: 0 "店铺设置", 1 "权限设置". */
  current = 0
  values = { mall_name: '', username: '', tel: '', region: '', address: '', show_type: '实物库存' }
  config = { shopmanage: false, visitorvisits: false, visitororders: false }
  pictures = new ShopPictures({})
  qrimg = ''
  choosingType = false
  choosingRegion = false
  /**
   * The contacts as loaded, with fields that the page doesn't show. `onSave` builds on them, so
   * dropping a field here would drop it from the stored setting, too.
   */
  private logistics: { returninfo?: Contact, deliveryinfo?: Contact } = { returninfo: nobody, deliveryinfo: nobody }

  /** The switches in `config` don't count as unsaved input: each change is stored at once. */
  protected override get input() {
    return [this.values, this.pictures]
  }

  /**
   * Missing data becomes an empty object because `setConfigValue` takes its argument apart, which
   * would throw on null. Nothing waits for the load, so the page has its defaults until the answer
   * is there.
   */
  override onLoad(query?: PageQuery) {
    super.onLoad(query)
    void this.loadRecord(async () => {
      const reply = await shopService.getSettings()
      // A new shop has no settings yet.
      return { ...reply, data: reply.data ?? {} }
    }, this.setConfigValue)
  }

  /**
   * Both JSON settings are parsed before any input is filled, so an unreadable one leaves `values`
   * and `config` as they were.
   */
  private setConfigValue({ MallName, MallLogistics, Mall2bSettings, ShopManage, VisitorVisits, VisitorOrders }: ShopSettings) {
    this.logistics = { ...this.logistics, ...parseSetting(MallLogistics) }
    this.pictures = new ShopPictures(parseSetting(Mall2bSettings))
    const { returninfo } = this.logistics
    const [addr, address] = [written(returninfo?.addr), written(returninfo?.address)]
    // `addr` is the whole address, `address` its part behind the region. If they don't match, all of `addr` counts as the region.
    const ends = !addr || addr.endsWith(address)
    // With an address of 14 characters that ends in a part of 5, the region is the first 9. An
    // empty part leaves the whole address as the region.
    Object.assign(this.values, {
      mall_name: written(MallName), username: written(returninfo?.username), tel: written(returninfo?.tel),
      region: ends ? addr.slice(0, addr.length - address.length) : addr, address: ends ? address : '',
    })
    this.config = { shopmanage: Boolean(ShopManage), visitorvisits: Boolean(VisitorVisits), visitororders: Boolean(VisitorOrders) }
  }

  bindPickerChange({ label }: { label: string }) {
    this.values.show_type = label
  }

  /**
   * Joined without a separator, since `onSave` puts the region directly before the rest of the
   * address: "浙江省", "宁波市" and "海曙区" become "浙江省宁波市海曙区".
   */
  onRegionConfirm(names: string[]) {
    this.values.region = names.join('')
  }

  onChooseLogo(images: ChosenImage[]) {
    return this.exclusive('upload', async () => {
      const [file] = await Request.uploader(images)
      if (file) this.pictures.setLogo(file.url)
    }, '上传失败')
  }

  /**
   * Drops files whose digest already belongs to a shown picture. Digests are known only for files
   * chosen on this page, and removing a picture clears its digest, so that file can be chosen
   * again. If nothing is left, no upload starts.
   */
  onChooseImgs(images: ChosenImage[]) {
    const fresh = images.filter(({ md5 }) => !this.pictures.has(md5))
    if (fresh.length < images.length) this.showMessage('已过滤重复文件')
    if (!fresh.length) return
    return this.exclusive('upload', async () => {
      const [file] = await Request.uploader(fresh)
      // The digest must come from `fresh`, not from `images`: if the first chosen file was dropped
      // as a duplicate, `images[0]` would be the wrong one.
      if (file) this.pictures.add(file.url, fresh[0]!.md5)
    }, '上传失败')
  }

  /**
   * Reading this has an effect: without the power it also shows the message, so callers just
   * return.
   */
  private get mayChange(): boolean {
    if (session.hasPower(SHOP, PowerType.Maintain)) return true
    this.showMessage('您没有保存的权限')
    return false
  }

  /**
   * Checks the limits before anything is sent. A contact of 10 characters passes and one of 11
   * doesn't; the phone may be empty, but otherwise needs exactly 11 characters.
   */
  onSave() {
    if (!this.mayChange) return
    const { mall_name, username, tel, region, address } = this.values
    if (username.length > 10) return this.showMessage('联系人输入不能超过10字！')
    if (tel && tel.length !== 11) return this.showMessage('联系电话输入错误！')
    if (address.length > 50) return this.showMessage('联系地址输入不能超过50字！')
    return this.exclusive('save', async () => {
      // The edited fields come after the loaded ones and win over them. `addr` is put together
      // again from both inputs, so that it ends with `address` and can be split at the next load.
      const returninfo = { ...this.logistics.returninfo, username, tel, addr: region + address, address }
      const { data } = await shopService.save({
        mall_name,
        mall_logistics: JSON.stringify({ ...this.logistics, returninfo }),
        mall2bsettings: JSON.stringify(this.pictures.display),
      })
      // A reply without `success` counts as a failure, and the input then still counts as unsaved.
      if (data?.success) this.setDataChanged(false)
      this.showMessage(data?.success ? '保存成功' : '保存失败')
    })
  }

  /** The switch moves at once, and back if the service refuses the change. */
  clickShop(on: boolean, key: keyof ShopSet['config']) {
    if (!this.mayChange) return
    return this.exclusive('switch', async () => {
      const before = this.config
      // A new object rather than a change in place: `before` must keep the old positions for the
      // way back. All three switches are sent, not just the moved one.
      this.config = { ...before, [key]: on }
      try {
        await user.saveConfigDataSource({ _companyinfo: {}, detail: this.config })
      }
      catch (error) {
        this.config = before
        // Thrown on after the switch is back, so that the refusal isn't swallowed here and its
        // message can reach the operator.
        throw error
      }
    })
  }

  showShopQrImg() {
    return this.exclusive('link', async () => {
      const { data } = await shopService.getShopQRUrl()
      if (!data?.success) return this.showMessage('获取商城二维码失败')
      // The picture is set before the box opens.
      this.qrimg = data.qrimg ?? ''
      this.control<{ show(): void }>('qrimgBox')?.show()
    }, '网路错误')
  }

  doShareShop() {
    return this.exclusive('link', async () => {
      const { data } = await shopService.getShopQRUrl()
      if (!data?.success || !data.mallurl) return
      // `mallurl` comes without a scheme, which is added here. The company's `CurrentProfileid`
      // goes along as the query.
      const url = `https://${data.mallurl}?profileid=${session.getCurentUser().CurrentProfileid}`
      const link = { title: '微商城', text: '分享店铺', imgUrl: getSettings().sharePicture, url, miniprogram: true, filename: '', type: '' }
      tools.share(link, message => this.showMessage(message))
    })
  }
}

/** Throws if the setting can't be read: the page then counts as not loaded, so that nothing saves over the setting. */
function parseSetting(text: string | undefined): Record<string, unknown> {
  // A setting that was never stored is no error: it reads as empty, and so does the JSON text
  // "null".
  if (!text) return {}
  try {
    return JSON.parse(text) as Record<string, unknown> ?? {}
  }
  catch {
    throw new ApiResult('error')
  }
}
