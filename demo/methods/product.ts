import type { Methods, OpenMethods } from '../method'
import { isPassword } from '../passwords'
import type { Company } from '../records/company'
import type { Staff } from '../records/staff'
import { randomToken, type State } from '../state'

function signIn(state: State, company: Company, operator: Staff) {
  const { s, tok } = state.signIn(company, operator)
  const pwdsign = randomToken()
  operator.pwdsigns.add(pwdsign)
  return { type: 'success', msg: '', s, tok, productv: '1.0.1', pwdsign, userinfo: { username: operator.username } }
}

export const productOpenMethods: OpenMethods = {
  'qx.product.login'({ data, state }) {
    const found = state.findOperator(String(data.username ?? '').trim())
    if (!found || !isPassword(String(data.pwd ?? ''), found.operator.passwordhash)) {
      return { type: 'error', msg: '用户名或密码错误' }
    }
    return signIn(state, found.company, found.operator)
  },

  'qx.product.experienceUserLogin'({ state }) {
    const { company, operator } = state.findOperator('admin')!
    return signIn(state, company, operator)
  },

  'qx.erp.bll.api.messageserver.getloginstatus'({ data, session }) {
    const online = !!session?.operator.pwdsigns.has(String(data.pwdsign))
    return { online, changedpwd: !!session && !online }
  },

  'regstatus': () => ({ showreg: true }),
}

export const productMethods: Methods = {
  'qx.product.logout'({ state, session }) {
    state.sessions.delete(session.s)
    return {}
  },

  'qx.product.getcurrentuserinfo': ({ company, operator }) => ({
    userinfo: {
      CID: operator.cid,
      CFullName: operator.cfullname,
      CurrentProfileid: company.profileid,
      IsAdministrator: operator.administrator,
      IsSU: false,
      Company: { b2b_has: 0, b2c_has: 0 },
    },
  }),
}
