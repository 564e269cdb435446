/** The top of the tree of product categories. Chosen in a filter, it means all products. */
export const ALL_GOODS = '00000'

/** The conditions that limit a report to a chosen product category. For all products they contain only its name. */
export function categoryConditions({ parentid, parentfullname, parenttnode }: Record<string, unknown>): Record<string, unknown> {
  const all = !parentid || parenttnode === ALL_GOODS
  return {
    gid: all ? '' : parentid, gnode: all ? '' : parenttnode, gfullname: all ? '' : parentfullname,
    pnode: all ? ALL_GOODS : '', gnames: parentfullname,
  }
}
