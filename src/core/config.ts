import { computed, shallowRef } from 'vue'
import { readStored, removeStored, writeStored } from '@/platform/storage'
import { getPlatform } from '@/platform/system'
import type { ApiReply } from '@/services/ApiResult'
import { session } from '@/services/session'
import { sysConfigService } from '@/services/sysConfigService'
import { user } from '@/services/user'
import { type CompanyFuncs, type CurrentUser, type ErpCfg, type OperatorPowers, PowerType } from './records'
import { Refreshed } from './Refreshed'

const CLIENT_CFG = '__clientcfg'

function asRecord<T extends object>(value: unknown): T | undefined {
  return typeof value === 'object' ? value as T ?? undefined : undefined
}

/** Without a session there is nobody to ask the server for. */
async function whileSignedIn<T extends object>(ask: () => Promise<ApiReply>): Promise<T | undefined> {
  return session.value.tok ? asRecord<T>((await ask()).data) : undefined
}

/** The records that belong to one session. */
class SessionRecords {
  readonly cfg = new Refreshed<ErpCfg>(() => whileSignedIn(sysConfigService.getErpCfg))
  readonly funcs = new Refreshed<CompanyFuncs>(() => whileSignedIn(sysConfigService.getAllFuncs))
  readonly powers = new Refreshed<OperatorPowers>(() => whileSignedIn(sysConfigService.getPowers))
  readonly user = shallowRef<CurrentUser>()
  private loadingUser = false

  async loadUser() {
    if (this.loadingUser || !session.value.tok) return
    this.loadingUser = true
    try {
      const { data } = await user.getCurrentUserInfo()
      this.user.value ??= asRecord(data?.userinfo)
    }
    catch {
      // The next read asks again.
    }
    finally {
      this.loadingUser = false
    }
  }
}

/** Each session starts with new records: nothing of one operator is left for the next. */
const records = computed(() => {
  // Reading the session makes this run again when it changes.
  void session.value
  return new SessionRecords()
})

/**
 * Who is signed in and how the company is set up. Every read answers at once; templates that read
 * it are drawn again when a newer record arrives.
 */
export const config = {
  getErpCfg(force = false): ErpCfg {
    return records.value.cfg.get(force) ?? {}
  },

  setErpCfg(value: unknown) {
    records.value.cfg.set(asRecord(value))
  },

  getAllFuncs(force = false): CompanyFuncs {
    return records.value.funcs.get(force) ?? []
  },

  setAllFuncs(value: unknown) {
    records.value.funcs.set(asRecord(value))
  },

  hasFunc(key: string): unknown {
    return (config.getAllFuncs() as Record<string, unknown>)[key]
  },

  setAllPowers(value: unknown) {
    records.value.powers.set(asRecord(value))
  },

  /** For a page that shows again: fetches the powers in the background if they are old by now. */
  refreshPowers() {
    records.value.powers.get()
  },

  hasPower(billtype: number | string, powerType: number, force = false): boolean {
    const { IsAdministrator, IsSU } = config.getCurentUser()
    if (IsAdministrator || IsSU) return true
    const held = records.value.powers.get(force)?.[billtype]
    if (!Array.isArray(held)) return false
    return held.some(operation => Number(operation) === powerType) || (powerType === PowerType.View && held.length > 0)
  },

  getCurentUser(): CurrentUser {
    const current = records.value.user.value
    if (!current) void records.value.loadUser()
    return current ?? {}
  },

  setCurentUser(data: { userinfo?: unknown } | undefined) {
    records.value.user.value = asRecord(data?.userinfo)
  },

  /** Leaves out the entries that the operator has no power to view; an entry may name several power codes. */
  getShowMenu<T extends { billtype?: string }>(entries: readonly T[]): T[] {
    return entries.filter(({ billtype }) =>
      !billtype || billtype.split(',').some(code => config.hasPower(Number(code), PowerType.View)))
  },

  getCurrentPlatform: getPlatform,

  /** The bill headers last saved on this device, by bill type. */
  getLocalCfg(): Record<string, object> {
    return asRecord<Record<string, object>>(readStored<unknown>(CLIENT_CFG)) ?? {}
  },

  saveLocalCfg(headers: Record<string, object>) {
    writeStored(CLIENT_CFG, headers)
  },

  removeLocalCfg() {
    removeStored(CLIENT_CFG)
  },

  /** Makes the next reads fetch user, configuration and functions again. The old configuration holds until then. */
  refreshLoginInfo() {
    records.value.cfg.expire()
    records.value.funcs.set(undefined)
    records.value.funcs.expire()
    records.value.user.value = undefined
  },
}
