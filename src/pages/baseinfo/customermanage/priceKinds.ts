import type { ErpCfg, Flag } from '@/core/records'

interface PriceKind {
  code: string
  fullname: string
  /** The company uses it, and the operator may see it. */
  offered: boolean
}

const ownKinds = [1, 2, 3, 4, 5, 6, 7, 8] as const

/** The prices of a product on which the price of a customer level can be based. */
export function priceKinds(cfg: ErpCfg): PriceKind[] {
  const kind = (code: number, fullname: string | undefined, ...switches: (Flag | undefined)[]) =>
    ({ code: String(code), fullname: fullname ?? '', offered: switches.every(Boolean) })
  return [
    kind(2, '批发价', cfg.EnableTradePrice, cfg.ViewTradePrice),
    kind(1, '零售价', cfg.EnableRetailPrice, cfg.ViewRetailPrice),
    kind(3, '预设进价', cfg.EnablePresetPrice, cfg.ViewPresetPrice),
    kind(13, '最近进价', cfg.ViewCost),
    ...ownKinds.map(own => kind(own + 4, cfg[`DefaultPrice${own}Name`], cfg[`EnableDefaultPrice${own}`], cfg[`ViewDefaultPrice${own}`])),
  ]
}
