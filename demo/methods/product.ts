/*
 * Signs operators in and out, registers companies, resets passwords and tells clients who is
 * signed in. Registering and resetting take two calls: getsms sends a code for one purpose and
 * phone number and returns its key, then MRegister or mresetpwd takes that key and the code with
 * the same purpose and number. For a reset, getvimg has to come before these, as getsms asks for a
 * picture code. The open methods work from the state alone; the others get the company and
 * operator of a session.
 */
import { randomInt } from 'node:crypto'
import { fields, text } from '../fields'
import type { Methods, OpenMethods } from '../method'
import { hashPassword, isPassword } from '../passwords'
import { drawCode } from '../picture-code'
import { baseRecord, childNode, TOP } from '../records/base'
import { newCompany, type Company } from '../records/company'
import { logOperation, SignedIn } from '../records/oplogs'
import { isAdministrator, type Staff } from '../records/staff'
import { Refusal } from '../refusal'
import { EXPERIENCE } from '../start/wholesaler'
import type { State } from '../state'
import { isMobilePhone, textCode } from '../text-codes'

/**
 * Shared by both ways of signing in, so each is logged. The caller must have checked the operator
 * already, since nothing is checked here.
 */
function signIn(state: State, company: Company, operator: Staff) {
  logOperation(company, operator, SignedIn, '登录系统', state.now())
  const { s, tok, pwdsign } = state.signIn(company, operator)
  return {
    type: 'success', msg: '', s, tok, productv: '1.0.1', pwdsign, userinfo: { username: operator.username },
  }
}

export const productOpenMethods: OpenMethods = {
  'qx.product.login'({ data, state }) {
    const found = state.findOperator(text(data.username).trim())
    const hash = found?.operator.passwordhash
    // An operator with an empty password hash can't sign in this way. An unknown name and a wrong
    // password get the same answer.
    if (!found || !hash || !isPassword(text(data.pwd), hash)) return { type: 'error', msg: '用户名或密码错误' }
    return signIn(state, found.company, found.operator)
  },

  'qx.product.experienceUserLogin'({ state }) {
    const found = state.findOperator(EXPERIENCE)
    if (!found) return { type: 'error', msg: '体验账号已停用' }
    return signIn(state, found.company, found.operator)
  },

  /** Phones ask this with the session that they kept, which may have ended. */
  'qx.erp.bll.api.messageserver.getloginstatus': ({ data, session }) => ({
    online: !!session && session.pwdsign === data.pwdsign,
    changedpwd: !!session && !session.pwdsign,
  }),

  'regstatus': () => ({ showreg: true }),

  'qx.product.getregisterindustry': () => ({
    datasource: ['五金建材', '日用百货', '食品饮料', '服装鞋帽', '其他'].map((fullname, at) => ({ id: at + 1, fullname })),
  }),

  'qx.product.getvimg'({ state }) {
    // The number is from 0 to 9999 and is padded to four digits, so 42 becomes '0042'.
    const code = String(randomInt(10_000)).padStart(4, '0')
    return { img: drawCode(code), vcode_s: state.sendCode(code, 'picture') }
  },

  'qx.product.getsms'(call) {
    const { data, state } = call
    const cellphone = text(data.cellphone)
    const known = !!state.findOperator(cellphone)
    if (!isMobilePhone(cellphone)) return { msg: '手机号码不正确' }
    if (data.type === 'register') {
      return known ? { msg: '该手机号已注册，请直接登录' } : { smscode_s: textCode(call, 'register', cellphone) }
    }
    // The picture code is checked first, so that programs can't find out which phone numbers are registered.
    if (data.type !== 'resetpwd' || !state.takeCode(data.vcode_s, data.vcode, 'picture')) {
      throw new Refusal('图形验证码错误，请刷新后重试')
    }
    // Reached only after the picture code was accepted, so the question whether a number is
    // registered costs one picture code each time.
    if (!known) throw new Refusal('该手机号未注册')
    return { smscode_s: textCode(call, 'resetpwd', cellphone) }
  },

  'qx.product.MRegister'({ data, state }) {
    const cellphone = text(data.cellphone)
    const password = text(data.password)
    if (!password) throw new Refusal('请输入密码')
    if (state.findOperator(cellphone)) throw new Refusal('该手机号已注册，请直接登录')
    // The purpose and the number are the ones that getsms gave to textCode. A code sent for
    // 'resetpwd' is asked for under another purpose.
    if (!state.takeCode(data.smscode_s, data.smscode, 'register', cellphone)) throw new Refusal('短信验证码错误或已过期')

    // Ids follow the count of companies: the first gets 10001, and with three present the next
    // gets 10004. They stay unique only as long as no company is taken out of the map.
    const company = newCompany(String(10_001 + state.companies.size), `${cellphone}的店铺`, cellphone, state.now())
    // The first operator signs in with the phone number as username. The mark su keeps this
    // operator when a rebuild clears the staff or their sign-in data.
    company.staff.push({
      ...baseRecord('管理员', 'Z001', childNode(TOP, 1)), cid: 1, tel: cellphone, gender: '0', position: '', idcard: '',
      username: cellphone, cellphone, passwordhash: hashPassword(password), roles: '1', scope_bill_creator: 0, su: 1,
    })
    state.companies.set(company.profileid, company)
    return { success: true }
  },

  'qx.product.mresetpwd'({ data, state }) {
    const cellphone = text(data.cellphone)
    const password = text(data.password)
    if (!password) return { success: 0, msg: '请输入新密码' }
    const found = state.findOperator(cellphone)
    // An unknown number and a wrong code are answered alike. For an unknown number the code isn't
    // looked at.
    if (!found || !state.takeCode(data.smscode_s, data.smscode, 'resetpwd', cellphone)) {
      return { success: 0, msg: '短信验证码错误或已过期' }
    }
    state.changePassword(found.operator, password)
    return { success: 1, msg: '' }
  },
}

export const productMethods: Methods = {
  'qx.product.logout'({ state, session }) {
    // Ends just the session of this call, not other sessions of the same operator.
    state.sessions.delete(session.s)
    return {}
  },

  /** The company was set up when it registered; only its name may still be sent. */
  'qx.product.initprofileafterregister'({ company, operator, data }) {
    if (!isAdministrator(company, operator)) throw new Refusal('只有管理员可以设置公司名称')
    // An empty name leaves the present one in place.
    company.realcompanyname = text(fields(data).companyname) || company.realcompanyname
    return { success: true }
  },

  'qx.product.getcurrentuserinfo': ({ company, operator }) => ({
    userinfo: {
      CID: operator.cid,
      CFullName: operator.fullname,
      UserName: operator.username,
      CurrentProfileid: company.profileid,
      IsAdministrator: isAdministrator(company, operator),
      IsSU: !!operator.su,
      Company: {
        companyname: company.realcompanyname, cellphone: company.cellphone,
        b2b_has: company.settings.EnableB2B2C ? 1 : 0, b2c_has: 0,
      },
    },
  }),
}
