import { readFileSync } from 'node:fs'
import { availableParallelism } from 'node:os'

function read(file: string): string {
  try {
    return readFileSync(file, 'utf8')
  }
  catch {
    return ''
  }
}

/** How many processors this container's quota of time is worth. Node counts all that its host lets it run on. */
export function quota(groups = '/sys/fs/cgroup'): number {
  const texts = read(`${groups}/cpu.max`) || ['quota', 'period'].map(name => read(`${groups}/cpu/cpu.cfs_${name}_us`)).join(' ')
  const [time, period] = texts.trim().split(/\s+/).map(Number) as [number, number]
  return time > 0 && period > 0 ? Math.ceil(time / period) : Infinity
}

/**
 * How many tests run at the same time. Types and lint are checked meanwhile, and need a processor, too. More than
 * eight browsers hardly save time, and each takes some 250 MB.
 */
export const workers = Math.min(8, Math.round(Math.min(availableParallelism(), quota()) * 0.75))
