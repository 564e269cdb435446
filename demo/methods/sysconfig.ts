/*
 * Answers the client's calls about settings: the company's configuration, the operator's own menu
 * layout, name, phone number and password. The exported table maps method names to handlers, and
 * each handler that needs data takes it from the call. They read and change the company and
 * operator records in place, so a saved value is there for the next call. Refusals are thrown
 * before a handler writes anything. Two pairs depend on each other: a menu layout is read back
 * under the key it was saved with, and a phone number is bound with the code sent to it before.
 */
import { fields, text } from '../fields'
import { need, needEnable, type Call, type Methods } from '../method'
import { isPassword } from '../passwords'
import type { Company } from '../records/company'
import { Maintain, Modify } from '../records/powers'
import { settingKey } from '../records/settings'
import { powersOf, seesCost } from '../records/staff'
import { Refusal } from '../refusal'
import { isMobilePhone, textCode } from '../text-codes'

const PARAMETERS = 201
const GOODS = 20
/** Settings that add fields to products. Changing them needs the power for products, not the one for parameters. */
const goodsFields = ['g_guige_enable', 'g_xinghao_enable', 'enable_helpcode', 'enableweight', 'weightname', 'enablevolume', 'volumename']
const SHOP = 53
const shopSwitches = ['shopmanage', 'visitorvisits', 'visitororders']

/** The company's settings as they stand for this operator. */
function configuration({ company, operator }: Call) {
  // Flagged stores don't count. With one flagged store and one in use, HasMultipleStock is false
  // and the second store is the default. With none in use, the default is 0 with an empty name.
  const stores = company.stores.filter(store => !store.flag)
  const ViewCost = seesCost(company, operator)
  return {
    ...company.settings,
    ViewCost,
    ViewPresetPrice: ViewCost,
    HasMultipleStock: stores.length > 1,
    defaultsid: stores[0]?.sid ?? 0,
    defaultsfullname: stores[0]?.fullname ?? '',
  }
}

/**
 * The name goes out under four keys and the logo under two, but saving reads only realcompanyname
 * and logoimg back.
 */
const companyInfo = ({ realcompanyname, logoimg, cellphone, addtime, profileid }: Company) => ({
  realcompanyname, oldrealcompanyname: realcompanyname, companyname: realcompanyname, oldcompanyname: realcompanyname,
  logoimg, oldlogoimg: logoimg, cellphone, addtime, companyid: profileid,
})

/**
 * Reading and saving a layout must build the same key, so both go through here. The operator's cid
 * in it keeps the layouts of colleagues apart.
 */
const ownSettings = ({ operator, data }: Call) => `${operator.cid}/${text(data.type)}/${text(data.billtype)}`

export const sysconfigMethods: Methods = {
  'qx.erp.bll.sysconfig.getconfig': configuration,

  'qx.erp.bll.menu.menucenter.getcompanyfuncs': ({ company }) => ({ mall: !!company.settings.EnableB2B2C }),

  'qx.erp.bll.bas.operator.getpowers': ({ company, operator }) => powersOf(company, operator),

  'qx.erp.bll.sysconfig.getopappmenucfg': call => ({ cfg: call.company.operatorsettings.get(ownSettings(call)) }),

  'qx.erp.bll.sysconfig.saveopappmenucfg'(call) {
    call.company.operatorsettings.set(ownSettings(call), text(call.data.cfg))
    return { msg: 'ok' }
  },

  'qx.erp.bll.sysconfig.getconfigdatasource'({ company, data }) {
    // A key that matches no setting is still answered, with an empty text. Every value goes out as
    // text, so false becomes 'false'.
    const keys = Array.isArray(data.data) ? data.data.map(text) : []
    return {
      detail: Object.fromEntries(keys.map(key => [key, String(company.settings[settingKey(company.settings, key) ?? ''] ?? '')])),
      _companyinfo: companyInfo(company),
    }
  },

  'qx.erp.bll.sysconfig.saveconfigdatasource'(call) {
    const { company, data } = call
    const { realcompanyname, logoimg } = fields(data._companyinfo)
    // True if the call leaves the company's name and logo alone and all its settings are in the
    // list. An empty detail passes as well, so such a call is checked against the power for
    // products.
    const only = (keys: string[]) => realcompanyname === undefined && logoimg === undefined
      && Object.keys(fields(data.detail)).every(key => keys.includes(key))
    // Only one power is asked for. A call with shopmanage alone needs the one for the shop, but
    // shopmanage together with weightname fits neither list and needs the one for parameters.
    if (only(goodsFields)) need(call, Modify, GOODS)
    else if (only(shopSwitches)) need(call, Maintain, SHOP)
    else needEnable(call, PARAMETERS)
    if (realcompanyname !== undefined) {
      if (!text(realcompanyname).trim()) throw new Refusal('公司名称不能为空')
      company.realcompanyname = text(realcompanyname)
    }
    if (logoimg !== undefined) company.logoimg = text(logoimg)
    for (const [key, value] of Object.entries(fields(data.detail))) {
      const known = settingKey(company.settings, key)
      // A value of another type than the stored one is skipped, so the text 'true' can't replace a
      // boolean. The cast only satisfies the compiler.
      if (known && typeof value === typeof company.settings[known]) company.settings[known] = value as string
    }
    return { success: true }
  },

  'qx.erp.bll.sysconfig.getopconfig': ({ company, operator }) => ({
    detail: {
      opid: operator.cid, opname: operator.fullname, oldopname: operator.fullname,
      phonenumber: operator.cellphone, oldphonenumber: operator.cellphone,
      cfullname: operator.fullname, bfullname: '', companyname: company.realcompanyname,
      entrymode: 0, entrymodename: '', enablenotificationpc: 1, isshowsharenotify: 0,
      ispickingdailyautorefreshenabled: false, pickingdailyautorefreshinterval: 0,
    },
  }),

  'qx.erp.bll.sysconfig.changeopname'({ operator, data }) {
    const name = text(data.opname).trim()
    if (!name) throw new Refusal('用户名不能为空')
    operator.fullname = name
    return { success: true }
  },

  'qx.erp.bll.sysconfig.getsmsverifycode'(call) {
    const phonenumber = text(call.data.phonenumber)
    if (!isMobilePhone(phonenumber)) throw new Refusal('手机号码不正确')
    // The md5n must come back with the typed code when the number is bound, for the same purpose
    // 'bind' and the same number.
    return { md5n: textCode(call, 'bind', phonenumber) }
  },

  'qx.erp.bll.sysconfig.bindphonenumer'({ state, operator, data }) {
    const phonenumber = text(data.phonenumber)
    const known = state.findOperator(phonenumber)
    // A number that already belongs to this operator passes, so it can be confirmed again.
    if (known && known.operator !== operator) throw new Refusal('该手机号已被其他账号绑定')
    if (!state.takeCode(data.md5n, data.chckcode, 'bind', phonenumber)) throw new Refusal('短信验证码错误或已过期')
    operator.cellphone = phonenumber
    return { success: true }
  },

  'qx.erp.bll.sysconfig.resetpwd'({ state, session, operator, data }) {
    // An empty hash must be turned away first: isPassword splits the hash into salt and key, and
    // without a key the comparison throws.
    if (!operator.passwordhash) throw new Refusal('体验账号不能修改密码')
    if (!isPassword(text(data.oldpwd), operator.passwordhash)) throw new Refusal('当前密码不正确')
    if (!text(data.pwd)) throw new Refusal('新密码不能为空')
    state.changePassword(operator, text(data.pwd), session)
    return { success: true }
  },

  'qx.erp.bll.sysconfig.getcustomerexclusiveservice': () => ({ qq: '800000604', cellphone: '400-000-0604' }),
}
