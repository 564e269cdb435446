/*
 * Builds the record of a new company with one administrator on its staff, whose password is stored
 * as a hash.
 */
import { hashPassword } from '../passwords'
import type { Company } from './company'

export function startingCompany(_now: Date): Company {
  return {
    profileid: '10001',
    name: '宁波市禾顺五金日杂批发有限公司',
    staff: [{
      cid: 1, ccode: '001', cfullname: '周建国', username: 'admin', cellphone: '13800000001',
      passwordhash: hashPassword('123456'), deleted: 0, administrator: true, powers: {}, pwdsigns: new Set(),
    }],
  }
}
