import type { Row } from '@/base/BasePage'

const TOP_CLASS = '00000'

/** Chosen classes of goods as a report is asked for them. The root alone stands for all goods; only its name stays. */
export function classConditions({ parentid, parentfullname, parenttnode }: Row): Row {
  const all = !parentid || parenttnode === TOP_CLASS
  return {
    gid: all ? '' : parentid as unknown, gnode: all ? '' : parenttnode as unknown, gfullname: all ? '' : parentfullname as unknown,
    pnode: all ? TOP_CLASS : '', gnames: parentfullname as unknown,
  }
}
