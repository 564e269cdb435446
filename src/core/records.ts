/** A switch as the server sends it. */
export type Flag = boolean | 0 | 1

/** The eight price kinds that a company names itself. */
type FreePrice = 1 | 2 | 3 | 4 | 5 | 6 | 7 | 8

/** How the company is set up. Every key may be missing: the record is empty until it is loaded. */
export type ErpCfg = Partial<{
  QtyPrecision: number
  PricePrecision: number
  MoneyPrecision: number
  ForceDecimal: Flag
  ForceMoney: Flag
  ModifyPrice: Flag
  ModifyDiscount: Flag
  EnableMuiltAaccountPayRec: Flag
  EnableBuyTaxRate: Flag
  BuyTaxRate: number
  EnableSaleTaxRate: Flag
  SaleTaxRate: number
  EnableBuyCutRate: Flag
  BuyCutRate: number
  EnableSaleCutRate: Flag
  SaleCutRate: number
  /** Arrears are settled by order instead of by account. */
  ArapSettleByOrder: Flag
  HasMultipleStock: Flag
  defaultsid: number
  defaultsfullname: string
  /** Prints at once, without the print page. */
  IsSelectConfig: Flag
  RemotePrint: Flag
  RemotePrintPoint: string
  ViewCost: Flag
  BuyWithoutViewCost: Flag
  EnableReceiveAndDeliveryByEnterprice: Flag
  g_guige_enable: Flag
  g_xinghao_enable: Flag
  g_chandi_enable: Flag
  AllowNegativeStockOrder: Flag
  EnableVolume: Flag
  EnableWeight: Flag
  Deal1Enable: Flag
  Deal1Name: string
  Deal2Enable: Flag
  Deal2Name: string
  EnableBrand: Flag
  EnableCommodityBarcode: Flag
  EnableB2B2C: Flag
  EnableTradePrice: Flag
  ViewTradePrice: Flag
  EnableRetailPrice: Flag
  ViewRetailPrice: Flag
  EnablePresetPrice: Flag
  ViewPresetPrice: Flag
}
& Record<`EnableDefaultPrice${FreePrice}` | `ViewDefaultPrice${FreePrice}`, Flag>
& Record<`DefaultPrice${FreePrice}Name`, string>>

/** Who is signed in; empty until it is loaded. */
export interface CurrentUser {
  /** The operator's own staff id and name: the handler of new bills. */
  CID?: number
  CFullName?: string
  CurrentProfileid?: number | string
  IsAdministrator?: Flag
  IsSU?: Flag
  Company?: { b2b_has?: Flag, b2c_has?: Flag }
}

/** The company's functions, looked up by key. */
export type CompanyFuncs = Record<string, unknown> | unknown[]

/** From a power code to the operations that the operator may do under it. */
export type OperatorPowers = Record<string, number[]>

export const PowerType = { View: 15, Enable: 8, Print: 5, Modify: 11, Maintain: 12 } as const
