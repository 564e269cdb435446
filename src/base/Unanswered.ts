import { showModal } from '@/platform/feedback'
import { NoAnswer } from '@/services/ApiResult'

interface Words {
  noun: string
  /** Where the operator should look first, and what may happen if the record is sent again. */
  warning: string
  again: string
}

const billWords: Words = { noun: '单据', warning: '请先到历史单据中核对，再次提交可能会重复开单。', again: '再次提交' }

/** Kind and name of new records that were sent without an answer. Every page asks before it sends one of them again. */
const lostNames = new Set<string>()

const keyOf = (bastype: string, fullname: string) => `${bastype} ${fullname}`

export function mayHaveName(bastype: string, fullname: string): boolean {
  return lostNames.has(keyOf(bastype, fullname))
}

export async function noteName<T>(bastype: string, fullname: string, call: Promise<T>): Promise<T> {
  const key = keyOf(bastype, fullname)
  try {
    const reply = await call
    lostNames.delete(key)
    return reply
  }
  catch (error) {
    if (error instanceof NoAnswer) lostNames.add(key)
    throw error
  }
}

/** Remembers that a new record was sent and no answer came. It may be stored all the same. */
export class Unanswered {
  noted = false

  constructor(private readonly words = billWords) {}

  async note<T>(call: Promise<T>, isNew = true): Promise<T> {
    try {
      const reply = await call
      this.noted = false
      return reply
    }
    catch (error) {
      if (!(error instanceof NoAnswer)) throw error
      this.noted ||= isNew
      throw new NoAnswer(`没有收到服务器的答复，${this.words.noun}可能已经保存`)
    }
  }

  /** Asks the operator if the last answer was lost, here or, with `elsewhere`, on another page. */
  async mayRepeat(elsewhere = false): Promise<boolean> {
    if (!this.noted && !elsewhere) return true
    const { noun, warning, again } = this.words
    const content = `上次没有收到服务器的答复，${noun}可能已经保存。${warning}`
    return await showModal({ content, confirmText: again }) === 'confirm'
  }
}
