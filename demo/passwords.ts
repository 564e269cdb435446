import { randomBytes, scryptSync, timingSafeEqual } from 'node:crypto'

// Hashing is kept fast, because every test worker hashes the starting passwords anew.
const COST = { N: 1024, r: 8, p: 1 }

export function hashPassword(password: string) {
  const salt = randomBytes(16)
  return `${salt.toString('hex')}:${scryptSync(password, salt, 32, COST).toString('hex')}`
}

export function isPassword(password: string, hash: string) {
  const [salt, key] = hash.split(':').map(part => Buffer.from(part, 'hex'))
  return timingSafeEqual(scryptSync(password, salt!, 32, COST), key!)
}
