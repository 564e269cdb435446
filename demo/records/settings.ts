/** The settings of a company, by the names that they have in the configuration that clients load. */
export type Settings = Record<string, string | number | boolean>

export const startingSettings = (): Settings => ({
  QtyPrecision: 2,
  PricePrecision: 2,
  MoneyPrecision: 2,
  ForceDecimal: false,
  ForceMoney: true,
  ModifyPrice: true,
  ModifyDiscount: true,
  EnableMuiltAaccountPayRec: true,
  EnableBuyTaxRate: false,
  BuyTaxRate: 0,
  EnableSaleTaxRate: false,
  SaleTaxRate: 0,
  EnableBuyCutRate: false,
  BuyCutRate: 100,
  EnableSaleCutRate: true,
  SaleCutRate: 100,
  ArapSettleByOrder: true,
  IsSelectConfig: false,
  RemotePrint: false,
  RemotePrintPoint: '',
  BuyWithoutViewCost: false,
  EnableReceiveAndDeliveryByEnterprice: false,
  AllowNegativeStockOrder: false,
  g_guige_enable: true,
  g_xinghao_enable: true,
  g_chandi_enable: true,
  EnableBrand: true,
  EnableCommodityBarcode: true,
  EnableB2B2C: true,
  enable_helpcode: false,
  EnableVolume: false,
  volumename: '体积（m³）',
  EnableWeight: false,
  weightname: '重量（kg）',
  Deal1Enable: false,
  Deal1Name: '颜色',
  Deal2Enable: false,
  Deal2Name: '尺码',
  EnableTradePrice: true,
  ViewTradePrice: true,
  EnableRetailPrice: true,
  ViewRetailPrice: true,
  EnablePresetPrice: true,
  support_buy_price_trace: true,
  support_price_trace: true,
  ShopManage: true,
  VisitorVisits: true,
  VisitorOrders: false,
})

/** Rounds a price to as many decimals as the company's prices have. */
export function toPrice(amount: number, { PricePrecision }: Settings) {
  const unit = 10 ** Number(PricePrecision)
  return Math.round(amount * unit) / unit
}

/** A setting's name without case and underscores: some callers write it in lower case with underscores. */
const plain = (key: string) => key.replaceAll('_', '').toLowerCase()

export function settingKey(settings: Settings, key: string) {
  return Object.keys(settings).find(known => plain(known) === plain(key))
}
