import type { Method, OpenMethod } from '../method'
import { productMethods, productOpenMethods } from './product'
import { sysconfigMethods } from './sysconfig'

const lowerCase = <T>(...areas: Record<string, T>[]) =>
  new Map(areas.flatMap((area) => Object.entries(area)).map(([name, run]) => [name.toLowerCase(), run]))

/** Callers write the dotted names in whatever case they like. */
export const methods = lowerCase<Method>(productMethods, sysconfigMethods)
export const openMethods = lowerCase<OpenMethod>(productOpenMethods)
