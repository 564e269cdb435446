/*
 * Gathers the method tables of the sibling modules into two maps from lower-cased name to
 * function, one for open methods and one for the rest. A name has to be lower-cased before it is
 * looked up in either map, because tables such as that of the role powers spell their keys in
 * mixed case.
 */
import type { Method, OpenMethod } from '../method'
import { attributeMethods } from './attributes'
import { baseinfoMethods } from './baseinfo'
import { billListMethods } from './billlists'
import { billMethods } from './bills'
import { fundMethods } from './funds'
import { goodsChoiceMethods } from './goodschoice'
import { goodsFigureMethods } from './goodsfigures'
import { goodsRegisterMethods } from './goodsregister'
import { messageMethods } from './messages'
import { oplogMethods } from './oplogs'
import { powerMethods } from './powers'
import { priceTraceMethods } from './pricetraces'
import { printingMethods } from './printing'
import { productMethods, productOpenMethods } from './product'
import { rebuildMethods } from './rebuild'
import { reportMethods } from './reports'
import { searchMethods } from './searches'
import { shopMethods } from './shop'
import { stockMethods } from './stocks'
import { sysconfigMethods } from './sysconfig'
import { unitMethods } from './units'

/** Clients write the names of methods in upper or lower case, so they are looked up in lower case. */
const byName = <T>(...areas: Record<string, T>[]) =>
  new Map(areas.flatMap(area => Object.entries(area)).map(([name, run]) => [name.toLowerCase(), run]))

/**
 * Kept apart because these calls can come without a session, as signing in and registering do.
 */
export const openMethods = byName<OpenMethod>(productOpenMethods)
/**
 * If two tables held names that differ only in case, the later one in this list would replace the
 * earlier without an error.
 */
export const methods = byName<Method>(
  attributeMethods,
  baseinfoMethods,
  billListMethods,
  billMethods,
  fundMethods,
  goodsChoiceMethods,
  goodsFigureMethods,
  goodsRegisterMethods,
  messageMethods,
  priceTraceMethods,
  oplogMethods,
  powerMethods,
  printingMethods,
  productMethods,
  rebuildMethods,
  reportMethods,
  searchMethods,
  stockMethods,
  shopMethods,
  sysconfigMethods,
  unitMethods,
)
