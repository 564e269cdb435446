/** The top of the tree of goods classes. Chosen in a filter, it means all goods. */
export const ALL_GOODS = '00000'

/** The conditions that limit a report to a chosen class of goods. For all goods they contain only the name of the class. */
export function classConditions({ parentid, parentfullname, parenttnode }: Record<string, unknown>): Record<string, unknown> {
  const all = !parentid || parenttnode === ALL_GOODS
  return {
    gid: all ? '' : parentid, gnode: all ? '' : parenttnode, gfullname: all ? '' : parentfullname,
    pnode: all ? ALL_GOODS : '', gnames: parentfullname,
  }
}
