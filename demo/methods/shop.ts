/*
 * Reads and saves the settings of a company's online shop and draws the QR code of its address.
 * The names and texts lie in company.shop, where save writes them and GetSettings reads them,
 * while the three switches come from the company's settings.
 */
import { readFile } from 'node:fs/promises'
import { createRequire } from 'node:module'
import { fields, text } from '../fields'
import { need, needView, type Methods } from '../method'
import { Maintain } from '../records/powers'

const SHOP = 53
/** The address of the online shop. The demo has no shop there. */
const ADDRESS = 'mall.tallyfen.example/shop'
/**
 * In lower case, the name of save made from this is also a key in oplogs.ts, so a change here has
 * to be made there too.
 */
const settings = 'QX.ERP.BLL.DH.Baseinfo.B2B2CSettings'

async function qrPicture(address: string) {
  const { prepareZXingModule, writeBarcode } = await import('zxing-wasm/writer')
  // The module is read from the installed package, so that the library needn't fetch it over the
  // network. Copying the bytes gives a buffer that holds exactly this file.
  const wasm = await readFile(createRequire(import.meta.url).resolve('zxing-wasm/writer/zxing_writer.wasm'))
  await prepareZXingModule({ overrides: { wasmBinary: new Uint8Array(wasm).buffer }, fireImmediately: true })
  const { svg } = await writeBarcode(address, { format: 'QRCode' })
  return `data:image/svg+xml;base64,${Buffer.from(svg).toString('base64')}`
}

export const shopMethods: Methods = {
  [`${settings}.GetSettings`](call) {
    needView(call, SHOP)
    const { shop, settings: { ShopManage, VisitorVisits, VisitorOrders } } = call.company
    return {
      MallName: shop.mall_name ?? '', MallLogistics: shop.mall_logistics ?? '', Mall2bSettings: shop.mall2bsettings ?? '',
      ShopManage, VisitorVisits, VisitorOrders,
    }
  },

  [`${settings}.save`](call) {
    need(call, Maintain, SHOP)
    // Each key sent is stored as text under its own name; GetSettings later reads mall_name,
    // mall_logistics and mall2bsettings.
    for (const [name, value] of Object.entries(fields(fields(call.data.data).sysconfig))) call.company.shop[name] = text(value)
    return { success: true }
  },

  async [`${settings}.GetShopQRUrl`](call) {
    needView(call, SHOP)
    return { success: true, mallurl: ADDRESS, qrimg: await qrPicture(`https://${ADDRESS}?profileid=${call.company.profileid}`) }
  },
}
