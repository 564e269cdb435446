/*
 * Fills the company's list of dealers from two text tables, one of customers and one of suppliers.
 * Both go through the same parser, which puts each table under its own root row, with a folder for
 * every `# ` line and the dealers below it. Ids count on through the whole list, so a line added
 * in the middle shifts the ids, codes and creation times of all dealers after it.
 */
import { dayFrom, timeText } from '../dates'
import { nextNode } from '../records/base'
import type { Company } from '../records/company'
import { CUSTOMERS, dealer, SUPPLIERS } from '../records/dealers'

/** A line has: name | contact | address | level | handler | opening balance | maybe the credit limit. */
const customers = `
# 零售门店
海曙区老王五金店 | 王德福 | 海曙区望京路128号 | 2 | 3 | 0
鄞州好邻居日用百货 | 徐美娟 | 鄞州区百丈东路66号 | 2 | 3 | 1280
江北小李水暖 | 李小军 | 江北区大庆南路31号 | 2 | 4 | 0
镇海利民五金交电 | 沈利民 | 镇海区车站路9号 | 2 | 4 | 2460.5
北仑新碶便民百货店 | 陈阿芬 | 北仑区新大路210号 | 2 | 3 | 0
奉化大桥头杂货 | 竺海波 | 奉化区桥东岸路5号 | 2 | 4 | 0
庄市同心日杂 | 郑同心 | 镇海区庄市大道388号 | 1 | 3 | 0
东钱湖景和五金 | 戴景和 | 鄞州区莫枝北路72号 | 2 | 3 | 865
集士港顺风五金水电 | 姚顺风 | 海曙区集士港镇春华路19号 | 2 | 4 | 0
高桥阿国锁具配钥匙 | 毛建国 | 海曙区高桥镇学院路3号 | 1 | 4 | 0
慈城古街日杂铺 | 冯秀英 | 江北区慈城镇解放路45号 | 2 | 3 | 0
骆驼街道美家五金建材 | 乐永强 | 镇海区骆驼街道荣吉路102号 | 2 | 4 | 3120
溪口永兴百货 | 蒋永兴 | 奉化区溪口镇中兴路88号 | 2 | 3 | 0
象山石浦渔港五金 | 林海生 | 象山县石浦镇金山路17号 | 2 | 4 | 0
宁海西店佳佳日用品 | 胡佳佳 | 宁海县西店镇南路23号 | 2 | 3 | 540
余姚泗门永固五金 | 谢永固 | 余姚市泗门镇光明路61号 | 2 | 4 | 0
慈溪观海卫万家福百货 | 岑万福 | 慈溪市观海卫镇三海路150号 | 2 | 3 | 1975
丈亭老街杂货铺 | 鲁杏花 | 余姚市丈亭镇渔溪路8号 | 1 | 3 | 0
# 工程客户
宁波甬诚建筑装饰工程有限公司 | 俞志刚 | 鄞州区天童南路70号9楼 | 3 | 3 | 18650
浙江筑安机电设备安装工程有限公司宁波分公司东部新城中央公园二期地下室项目部材料组 | 翁伟明 | 鄞州区河清北路中央公园二期工地 | 3 | 3 | 26400
宁波绿洲物业服务有限公司 | 江雪琴 | 江北区环城北路西段288号 | 3 | 4 | 4380
宏远水电安装队 | 贺宏远 | 海曙区段塘西路14弄6号 | 2 | 4 | 0 | 5000
众鑫厂房维修 | 方众鑫 | 北仑区小港红联路33号 | 2 | 4 | 1560
恒信酒店用品采购部 | 夏静 | 海曙区中山西路11号 | 3 | 3 | 0
明州中学后勤处 | 邬老师 | 鄞州区学府路1号 | 2 | 3 | 0
四明山民宿联合采购 | 虞晓东 | 余姚市梁弄镇湖东路26号 | 2 | 3 | 0
甬江街道社区服务中心 | 屠丽萍 | 江北区甬江街道北海路90号 | 2 | 3 | 0
港城物流园区管理处 | 金成龙 | 北仑区明州路301号 | 3 | 4 | 2200
# 批发客户
舟山定海金达五金批发 | 乐金达 | 舟山市定海区环南街道48号 | 3 | 4 | 15820
台州三门鑫源日杂配送 | 叶鑫源 | 台州市三门县海游街道湫水大道19号 | 3 | 4 | 9760
绍兴上虞联丰百货批发部 | 章联丰 | 绍兴市上虞区百官街道市民大道77号 | 3 | 3 | 0
嵊州南门五金商行 | 裘国良 | 嵊州市南门路205号 | 3 | 4 | 4150
新昌惠民日用品批发 | 石慧敏 | 新昌县人民中路36号 | 3 | 3 | 0
岱山东沙五金供应站 | 刘东海 | 岱山县东沙镇泥峙路2号 | 3 | 4 | 0
象山丹城大昌贸易 | 赖大昌 | 象山县丹城天安路118号 | 3 | 3 | 6280
慈溪周巷华联小商品 | 施华联 | 慈溪市周巷镇环城北路55号 | 3 | 3 | 0
余姚塑料模具城鸿运商行 | 黄鸿运 | 余姚市城东路模具城B区21号 | 3 | 4 | 3300
奉化莼湖渔具五金 | 应勇 | 奉化区莼湖街道海兴路60号 | 2 | 4 | 0
宁海桃源百货批发 | 葛桃英 | 宁海县桃源中路140号 | 3 | 3 | 0
零散客户 | | | 1 | 3 | 0
`

/**
 * Same columns as the customers. The full names matter beyond display: `goodsOf` in `buying.ts`
 * looks for a brand name inside them, so a supplier renamed without its brand would have nothing
 * to sell.
 */
const suppliers = `
# 五金工具厂家
永康市力耐德工具有限公司 | 应建军 | 金华市永康市五金科技工业园银川东路8号 | 0 | 7 | 32600
武义迅驰电动工具制造有限公司 | 朱晓峰 | 金华市武义县白洋工业区牡丹路15号 | 0 | 7 | 21800
温州安步锁业有限公司 | 金海燕 | 温州市瓯海区瞿溪街道瞿岙路29号 | 0 | 7 | 8460
海盐固得紧固件厂 | 富国华 | 嘉兴市海盐县武原街道绮园路300号 | 0 | 7 | 0
# 水电厂家
台州澜管水暖器材有限公司 | 阮明辉 | 台州市玉环市清港镇科技工业园 | 0 | 7 | 15300
中山明彩照明电器有限公司华东办事处 | 梁家豪 | 杭州市拱墅区灯饰市场3幢112号 | 0 | 7 | 18900
宁波恒导线缆有限公司 | 邵恒 | 宁波市慈溪市宗汉街道庙山南路68号 | 0 | 7 | 27400
清泉居卫浴（福建）有限公司 | 洪志远 | 泉州市南安市仑苍镇水暖工业区 | 0 | 7 | 0
# 日用百货厂家
义乌净相伴日用品有限公司 | 楼小燕 | 金华市义乌市稠江街道四海大道99号 | 0 | 7 | 6720
禾家厨具（宁波）有限公司 | 史文斌 | 宁波市余姚市朗霞街道工业区 | 0 | 7 | 9350
粘得牢新材料科技有限公司 | 曹敏 | 湖州市德清县武康街道长虹中街333号 | 0 | 7 | 0
临海丈量量具厂 | 项光明 | 台州市临海市杜桥镇府前街12号 | 0 | 7 | 2150
`

/**
 * Both root rows must already be in the list. `now` only serves to date the dealers back.
 */
export function addDealers(company: Company, now: Date) {
  const networks = ['138', '139', '136', '158', '187']
  const add = (list: string, root: string, prefix: string) => {
    const { dealers } = company
    let folder = dealers.find(row => row.tnode === root)!
    // Keeps the root, because `folder` moves on with each heading while every heading still needs
    // the root as its parent.
    const top = folder
    for (const line of list.trim().split('\n')) {
      const did = dealers.length + 1
      if (line.startsWith('# ')) {
        // Counts only the folders directly under this root, so each table numbers its own: K1, K2,
        // K3 and then G1 again from one.
        folder = dealer(did, line.slice(2), `${prefix}${dealers.filter(row => row.isparent && row.pnode === root).length + 1}`,
          nextNode(dealers, root), { isparent: 1, parentid: top.did })
        dealers.push(folder)
        continue
      }
      // Splits at the bare bar and trims afterwards, unlike the product table. In a line with
      // empty fields, neighbouring bars share a single space, and a separator with spaces on both
      // sides would miss some of them.
      const [fullname, name, address, level, clerk, balance, limit] = line.split('|').map(part => part.trim()) as
        [string, string, string, string, string, string, string?]
      // These phone numbers belong to nobody.
      const mobile = name && `${networks[did % networks.length]!}0000${String(did * 137 % 10_000).padStart(4, '0')}`
      // Goes to `arini` for customers and to `apini` for suppliers; the other one stays 0.
      const opening = Number(balance)
      // A limit in the table wins; without one, level 3 gets 100,000 and the other levels 0. The
      // creation time moves two days per id: id 20 gets an offset of -160, and above id 100 the
      // offset would lie in the future. A dealer without a contact name gets no contact at all,
      // not an empty one.
      dealers.push(dealer(did, fullname, folder.code + String(did).padStart(4, '0'), nextNode(dealers, folder.tnode), {
        parentid: folder.did, dealertypeid: Number(level), defaultclerk: Number(clerk),
        arini: root === CUSTOMERS ? opening : 0, apini: root === SUPPLIERS ? opening : 0,
        creditlimit: Number(limit ?? (level === '3' ? 100_000 : 0)), createtime: timeText(dayFrom(now, -200 + did * 2)),
        contacts: name ? [{ id: 0, name, mobile, tel: mobile, address, usetype: 1 }] : [],
      }))
    }
  }
  // Customers go first, so the ids of the suppliers continue after theirs.
  add(customers, CUSTOMERS, 'K')
  add(suppliers, SUPPLIERS, 'G')
}
