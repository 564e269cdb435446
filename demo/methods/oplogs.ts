/*
 * Turns calls into entries of the operation log and lists these entries. For a call, operationOf
 * derives a type and a comment from the method's name, the data sent and the reply, or gives
 * nothing if the call isn't logged. The names are compared in lower case, so logCall has to
 * receive the method's name lower-cased.
 */
import { hasId, inPeriod, matches } from '../conditions'
import { fields, text, type Fields } from '../fields'
import { isKind, kinds } from '../kinds'
import { listQuery, pageOf } from '../listing'
import { needView, type Call, type Methods } from '../method'
import { Added, Configured, Deleted, Empowered, logOperation, Modified, Restored } from '../records/oplogs'

const LOGS = 222

const recordVerbs: Record<string, [optype: number, verb: string]> = {
  add: [Added, '新增'], quicklyadd: [Added, '新增'], modify: [Modified, '修改'], remove: [Deleted, '删除'],
}

const settings: Record<string, [optype: number, comment: string]> = {
  'qx.erp.bll.sysconfig.saveconfigdatasource': [Configured, '修改公司信息或系统参数'],
  'qx.erp.bll.print.printmanager.saveprintconfig': [Configured, '修改打印设置'],
  'qx.erp.bll.dh.baseinfo.b2b2csettings.save': [Configured, '修改店铺设置'],
  'qx.erp.bll.profilerebuilder.reuild': [Configured, '系统重建'],
  'qx.erp.bll.cfg.rolepower.saverolepower': [Empowered, '修改岗位权限'],
}

function operationOf(method: string, { data }: Call, reply: Fields): [number, string] | undefined {
  const verb = /^qx\.erp\.bll\.bas\.baseinfomanager\.(\w+)$/.exec(method)?.[1] ?? ''
  const bastype = text(data.bastype)
  const sent = fields(data.data)
  // For setenable the flag decides: 1 is logged as deleted, 0 or no flag as restored. An unknown
  // verb gives an empty pair, so optype is undefined and the next line turns to the settings.
  const [optype, doing] = recordVerbs[verb] ?? (verb === 'setenable' ? Number(sent.flag) ? [Deleted, '删除'] : [Restored, '恢复'] : [])
  if (!optype || !isKind(bastype)) return settings[method]
  // The name in the reply goes first, then the one sent, then the one nested in goodsinfo. If all
  // are empty, the comment has no quoted name.
  const name = text(reply.fullname) || text(sent.fullname) || text(fields(sent.goodsinfo).fullname)
  return [optype, `${doing}${kinds[bastype].title}${name && `“${name}”`}`]
}

/** Writes a call into the operation log, if it is of a kind that the log keeps. */
export function logCall(method: string, call: Call, reply: unknown) {
  const operation = operationOf(method, call, fields(reply))
  if (operation) logOperation(call.company, call.operator, ...operation, call.state.now())
}

export const oplogMethods: Methods = {
  'qx.erp.bll.cfg.oplogs.getoplogs'(call) {
    needView(call, LOGS)
    const query = listQuery(call.data)
    const { begindate, enddate, cid, optypes, keywords } = query.condition
    const logs = call.company.oplogs.filter(log => inPeriod(log.modifytime.slice(0, 10), begindate, enddate)
      && hasId(cid, log.cid) && hasId(optypes, log.optype)
      && matches(keywords, [log.opusername, log.opcfullname, log.comment]))
    // Reversing is done on the filtered copy, so the stored log keeps its order.
    return pageOf(logs.reverse(), query)
  },
}
