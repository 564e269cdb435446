/** The top of the tree of goods classes. Chosen in a filter, it stands for all goods. */
export const ALL_GOODS = '00000'

/** Chosen classes of goods as a report is asked for them. Of the top only its name stays. */
export function classConditions({ parentid, parentfullname, parenttnode }: Record<string, unknown>): Record<string, unknown> {
  const all = !parentid || parenttnode === ALL_GOODS
  return {
    gid: all ? '' : parentid, gnode: all ? '' : parenttnode, gfullname: all ? '' : parentfullname,
    pnode: all ? ALL_GOODS : '', gnames: parentfullname,
  }
}
