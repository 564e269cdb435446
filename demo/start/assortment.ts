/*
 * Turns a text table into the starting product records of a company, in one pass over its lines. A
 * line with `# ` opens a category, and the product lines after it go under that category until the
 * next one. Brands, units and attributes have no table of their own: they are created when a
 * product first mentions them and found by name afterwards. New ids are the length of a list plus
 * one, so the order of the lines decides them. The unit and attribute groups come last and refer
 * to the records that the products have created.
 */
import { attribute, attributeGroup, type Attribute } from '../records/attributes'
import { childNode, nextNode, TOP, baseRecord } from '../records/base'
import type { Company } from '../records/company'
import { goods, openingStock, variants, type GoodsUnit } from '../records/goods'
import { unit, unitGroup } from '../records/units'

/**
 * The products of the shop, under the names of their categories. A line has: name | specification | unit, maybe a larger unit
 * with its number of base units | purchase, trade and retail price, maybe the lowest price and the lowest discount in
 * percent | brand | opening stock | maybe colours / sizes.
 */
const assortment = `
# 手动工具
羊角锤 | 0.5kg 木柄 | 把 盒*6 | 14.5 19.8 28 | 力耐德 | 180
十字螺丝刀 | 6×150mm 带磁 | 把 盒*12 | 4.2 6.5 9.9 | 力耐德 | 420
一字螺丝刀 | 6×150mm 带磁 | 把 盒*12 | 4.2 6.5 9.9 | 力耐德 | 380
活动扳手 | 10寸 加厚 | 把 盒*6 | 18.6 25.5 36 | 力耐德 | 150
钢丝钳 | 8寸 省力型 | 把 盒*6 | 15.8 22 32 | 力耐德 | 160
尖嘴钳 | 6寸 | 把 盒*6 | 13.2 18.5 26 | 力耐德 | 140
钢卷尺 | 5m×19mm | 把 盒*12 | 6.4 9.5 15 | 丈量 | 360
内六角扳手套装 | 9件套 球头加长 | 套 | 16.5 23.8 35 | 力耐德 | 110
美工刀 | 18mm 锌合金 | 把 盒*24 | 3.1 4.9 8 | 丈量 | 500
家用五金工具箱组合套装 多功能维修电工木工手动工具组套 | 82件 蓝色手提箱 | 套 箱*4 | 86 118 168 110 | 力耐德 | 48
# 电动工具
充电式手电钻 | 12V 双电池 | 台 箱*6 | 138 178 239 165 90 | 迅驰 | 42
角磨机 | 100mm 850W | 台 箱*6 | 112 146 198 135 90 | 迅驰 | 36
冲击钻 | 13mm 710W | 台 箱*6 | 126 165 219 152 90 | 迅驰 | 30
麻花钻头套装 | 1.5–10mm 13支 | 套 | 17.8 26 39 | 迅驰 | 120
金属切割片 | 107×1.2×16mm | 片 盒*50 | 1.15 1.8 3 | 迅驰 | 2400
# 水暖管件
PPR弯头 | 25mm 90° | 个 箱*200 | 0.85 1.4 2.5 | 澜管 | 3600
PPR直接 | 25mm | 个 箱*200 | 0.7 1.2 2 | 澜管 | 3600
PPR三通 | 25mm | 个 箱*150 | 1.2 1.9 3.2 | 澜管 | 2600
铜球阀 | DN20 加重 | 个 盒*10 | 15.5 21.5 32 | 澜管 | 260
角阀 | 4分 冷热通用 | 只 盒*20 | 9.8 14.2 22 | 澜管 | 420
不锈钢编织软管 | 50cm 4分 | 根 包*20 | 4.6 7 12 | 澜管 | 600
厨房冷热水龙头 | 304不锈钢 可旋转 | 只 箱*12 | 48 66 98 | 清泉居 | 84
淋浴花洒套装 | 三档增压 含软管底座 | 套 箱*10 | 36.5 52 79 | 清泉居 | 76
生料带 | 20m 加厚 | 卷 盒*100 | 0.75 1.2 2 | 澜管 | 3000
防臭地漏 | 10×10cm 全铜芯 | 只 盒*10 | 12.8 18.6 29 | 清泉居 | 210
# 电工照明
五孔插座 | 86型 10A 白 | 只 盒*10 | 5.6 8.2 13 | 明彩 | 800
一开双控开关 | 86型 白 | 只 盒*10 | 4.9 7.4 12 | 明彩 | 700
插线板 | 6位总控 3m线 | 只 箱*30 | 22.5 31 46 | 明彩 | 240
LED球泡 | E27 9W 白光 | 只 箱*100 | 3.2 4.8 8 | 明彩 | 1800
LED吸顶灯 | 24W 圆形 三色变光 | 只 箱*8 | 39 55 85 | 明彩 | 96
BV铜芯电线 | 2.5mm² 100m 红 | 卷 箱*4 | 168 189 228 180 | 恒导 | 64
BV铜芯电线 | 4mm² 100m 蓝 | 卷 箱*4 | 262 292 348 280 | 恒导 | 46
电工绝缘胶布 | 18mm×10m 黑 | 卷 筒*10 | 1.3 2.1 3.5 | 恒导 | 2000
PVC线槽 | 24×14mm 2m | 根 捆*50 | 3.4 5.2 8 | 恒导 | 900
空气开关 | 2P 32A | 只 盒*6 | 19.5 27 39 | 明彩 | 180
# 锁具门配
铜挂锁 | 40mm 长梁 | 把 盒*12 | 11.6 16.5 25 | 安步 | 260
室内静音门锁 | 磁吸 亚黑 含合页 | 套 箱*12 | 58 79 118 | 安步 | 72
不锈钢合页 | 4寸 子母款 | 副 盒*20 | 5.8 8.8 14 | 安步 | 520
液压缓冲闭门器 | 45–65kg | 只 箱*10 | 34 48 72 | 安步 | 68
门吸 | 不锈钢 墙地两用 | 只 盒*20 | 5.2 7.9 13 | 安步 | 380
# 劳保用品
反光工作服 | 秋冬款 涤棉加厚 | 套 包*10 | 52 74 108 | 净相伴 | 240 | 藏青 灰色 橙色 / M L XL XXL
钢包头劳保鞋 | 防砸防刺 | 双 箱*12 | 46 66 96 | 净相伴 | 120 | 黑色 棕色 / 40 41 42 43
分体雨衣 | 双层加厚 带反光条 | 套 箱*20 | 23.5 34 52 | 净相伴 | 150 | 荧光黄 藏青 军绿
# 紧固件
自攻螺丝 | M4×30 500支 | 盒 箱*24 | 11.2 15.8 23 | 固得 | 420
膨胀螺栓 | M8×80 | 支 盒*50 | 0.62 0.98 1.6 | 固得 | 4800
塑料膨胀管 | 6mm 黄 1000支 | 包 箱*20 | 9.5 13.5 20 | 固得 | 260
尼龙扎带 | 4×200mm 250条 | 包 箱*40 | 6.8 9.8 15 | 固得 | 500
# 胶粘涂料
中性硅酮玻璃胶 | 300ml 透明 | 支 箱*24 | 7.2 10.5 16 | 粘得牢 | 720
免钉胶 | 350g 白 | 支 箱*24 | 8.6 12.4 19 | 粘得牢 | 480
手摇自动喷漆 | 400ml 黑 | 罐 箱*12 | 5.4 7.9 12 | 粘得牢 | 540
防锈润滑剂 | 400ml | 罐 箱*24 | 9.8 13.8 20 | 粘得牢 | 380
# 清洁日杂
平板拖把 | 免手洗 42cm 配3布 | 把 箱*12 | 24.8 35 52 | 净相伴 | 150
扫把簸箕套装 | 防风软毛 | 套 箱*12 | 13.5 19.6 29 | 净相伴 | 180
加厚垃圾袋 | 45×50cm 100只 | 卷 箱*50 | 4.4 6.6 10 | 净相伴 | 1200
橡胶手套 | 加绒加长 中号 | 双 包*10 | 5.1 7.6 12 | 净相伴 | 600
塑料水桶 | 18L 带盖 | 只 捆*10 | 11.8 16.8 25 | 净相伴 | 220
竹纤维抹布 | 30×30cm 5条装 | 包 箱*60 | 4.7 7.2 11 | 净相伴 | 700
# 厨房收纳
不锈钢汤锅 | 24cm 复底 带盖 | 只 箱*6 | 46 63 92 | 禾家 | 90
菜刀 | 三合钢 切片刀 | 把 盒*6 | 28.5 39.8 59 | 禾家 | 110
竹砧板 | 40×28×2cm | 块 箱*10 | 15.6 22.4 33 | 禾家 | 140
保温水壶 | 2L 玻璃内胆 | 只 箱*12 | 31 43.5 65 | 禾家 | 96
透明收纳箱 | 55L 带轮 | 只 捆*6 | 23.5 33 49 | 禾家 | 160
免打孔置物架 | 双层 太空铝 | 件 箱*20 | 18.4 26.8 42 | 禾家 | 130
`

/** An EAN-13 barcode, with the check digit that scanners expect. */
function barcode(number: number) {
  // The twelve digits weigh 1 and 3 in turn from the left, and the check digit fills their sum up
  // to a multiple of ten. For 20 the digits are 697300000020, the sum is 51 and the check digit 9.
  // The last `% 10` turns a 10 into 0 when the sum is a multiple of ten already. `padStart` cuts
  // nothing off, so a number above eight digits would make the code too long.
  const digits = `6973${String(number).padStart(8, '0')}`
  const sum = [...digits].reduce((total, digit, at) => total + Number(digit) * (at % 2 ? 3 : 1), 0)
  return digits + (10 - (sum % 10)) % 10
}

/**
 * Changes the company in place: the lists taken out of it here are its own arrays, so each push
 * reaches it. The goods must already have their root as the first row, and the first two stores
 * must exist, because the opening stock is divided between them. A second call would add the
 * products again, though it would reuse the brands, units and attributes.
 */
export function addAssortment(company: Company) {
  const { attributes, brands, units, goods: rows, stores } = company
  const [main, shop] = stores

  // Gives the id of a brand and adds the brand at its first mention. Id and code come from the
  // same count, so the third brand gets 3 and P003.
  const brandOf = (fullname: string) => {
    const known = brands.find(brand => brand.fullname === fullname)
    if (known) return known.brandid
    const brandid = brands.length + 1
    brands.push({ ...baseRecord(fullname, `P${String(brandid).padStart(3, '0')}`, childNode(TOP, brandid)), brandid })
    return brandid
  }
  // Finds a unit by its exact name or adds it. Only a unit that gets id 1, the first in an empty
  // list, becomes the default.
  const unitOf = (unitname: string) => {
    const known = units.find(unit => unit.unitname === unitname)
    if (known) return known.uid
    const uid = units.length + 1
    units.push(unit(uid, unitname, { isdefault: uid === 1 ? 1 : 0 }))
    return uid
  }

  // Takes names separated by spaces; type 0 holds the colours and type 1 the sizes. Both types
  // share one row of ids, but a name is looked up within its type. Splitting an empty text gives
  // one empty name, which the filter drops, so a product without choices gets an empty list.
  const attributeOf = (dealtype: number, names = '') => names.split(' ').filter(Boolean).map((fullname): Attribute => {
    const known = attributes.find(value => value.dealtype === dealtype && value.fullname === fullname)
    if (known) return known
    const dealid = attributes.length + 1
    const added = attribute(dealid, dealtype, fullname, String(dealid).padStart(2, '0'))
    attributes.push(added)
    return added
  })

  // Products ahead of the first heading would land in this root row.
  let folder = rows[0]!
  for (const line of assortment.trim().split('\n')) {
    // Taken before the row is pushed, so ids follow the order of the rows without gaps, with
    // categories and products counted together.
    const gid = rows.length + 1
    if (line.startsWith('# ')) {
      // The code is the number of parent rows so far, this one not yet included: with three of
      // them, it is 03.
      folder = goods(gid, line.slice(2), String(company.goods.filter(row => row.isparent).length).padStart(2, '0'),
        nextNode(rows, TOP), { isparent: 1, parentid: 1 })
      rows.push(folder)
      continue
    }
    // The separator includes its spaces, since the choices are divided by ` / ` and the units and
    // prices by single spaces. Most lines end at the stock and so get empty choices.
    const [fullname, spec, unitnames, prices, brand, stock, choices = ''] = line.split(' | ') as
      [string, string, string, string, string, string, string?]
    // `138 178 239 165 90` sets a lowest price of 165 and a lowest discount of 90. With three
    // numbers, both are 0.
    const [prebuyprice, presaleprice, retailprice, lowestprice = 0, lowestdiscount = 0] = prices.split(' ').map(Number) as
      [number, number, number, number?, number?]
    // A line with colours but no ` / ` has no second part, and `attributeOf` then falls back to an
    // empty text and gives no sizes.
    const [deal1s, deal2s] = [0, 1].map(type => attributeOf(type, choices.split(' / ')[type])) as [Attribute[], Attribute[]]
    // Rounds to cents, because the product of two decimal fractions may be slightly off: 1.15 for
    // a piece makes 57.5 for a box of 50.
    const perUnit = (price: number, rate: number) => Math.round(price * rate * 100) / 100
    // The first unit is the base unit and has no `*`, so its rate is 1. From `把 盒*6` with a
    // purchase price of 14.5, the second unit gets rate 6 and price 87.
    const goodsunits = unitnames.split(' ').map((name, at): GoodsUnit => {
      const [ufullname, holds] = name.split('*') as [string, string?]
      const unitrate = Number(holds ?? 1)
      // Barcode numbers are ten times the product's id plus the position of the unit, which keeps
      // them distinct up to ten units a product.
      return {
        uid: unitOf(ufullname), ufullname, unitrate, unittype: at ? 0 : 1, usetype: at ? 0 : 1,
        barcode: at ? barcode(gid * 10 + at) : barcode(gid * 10),
        prebuyprice: perUnit(prebuyprice, unitrate),
        presaleprice: perUnit(presaleprice, unitrate),
        retailprice: perUnit(retailprice, unitrate),
        lowestprice: perUnit(lowestprice, unitrate),
        weight: 0, volume: 0, ufixedname: at ? `辅助单位${at}` : '基本单位',
      }
    })
    const total = Number(stock)
    const row = goods(gid, fullname, folder.code + String(gid).padStart(4, '0'), nextNode(rows, folder.tnode), {
      parentid: folder.gid, spec, brandid: brandOf(brand), barcode: barcode(gid * 10), units: goodsunits,
      usemultiunit: goodsunits.length > 1 ? 1 : 0, initqty: total, lowestdiscount, deal1s, deal2s, createtime: company.addtime,
    })
    // The variants are derived from the finished row, so its attributes must be set before this
    // call.
    const skus = variants(row)
    row.initstock = skus.flatMap(({ deal1name, deal2name }) => {
      // Not rounded: the stock in the table should divide evenly by the number of variants, as 240
      // does by 12.
      const share = total / skus.length
      // The shop gets about a fifth in whole pieces and the main store the rest, so the two always
      // add up to the share. Of 42 pieces, 8 go to the shop and 34 to the main store.
      const inShop = Math.round(share / 5)
      return [openingStock(main!, share - inShop, deal1name, deal2name), openingStock(shop!, inShop, deal1name, deal2name)]
    })
    rows.push(row)
  }

  // Reads the same notation as the unit column. Each rate counts base units, not the next smaller
  // unit: in `只 盒*10 箱*100`, the largest holds 100 pieces.
  const holding = (names: string) => names.split(' ').map((name) => {
    const [ufullname, holds] = name.split('*') as [string, string?]
    return { uid: unitOf(ufullname), unitrate: Number(holds ?? 1) }
  })
  company.unitgroups = ['把 盒*12', '只 盒*10 箱*100', '套 箱*12', '支 箱*24', '包 箱*20']
    .map((names, at) => unitGroup(at + 1, '', holding(names)))
  // These names must match the table exactly. One that differs would not fail, but add a new
  // attribute that no product has.
  const ids = (dealtype: number, names: string) => attributeOf(dealtype, names).map(({ dealid }) => dealid)
  company.attributegroups = [
    attributeGroup(1, 0, '工装三色', ids(0, '藏青 灰色 橙色')),
    attributeGroup(2, 1, '衣服尺码', ids(1, 'M L XL XXL')),
    attributeGroup(3, 1, '鞋码', ids(1, '40 41 42 43')),
  ]
}
