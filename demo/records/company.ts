import type { Staff } from './staff'

/** One company's records; every figure is derived from them. */
export interface Company {
  profileid: string
  name: string
  staff: Staff[]
}
