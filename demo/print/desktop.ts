import { text, type Fields } from '../fields'
import { desktop } from '../records/printers'
import type { State } from '../state'

interface Answer { event: string, message: object }

/** Stands in for the print program on a desktop computer: names its printers, and "prints" the links that phones send. */
export function answerAsDesktop(state: State, profileid: string, event: string, message: Fields, say: (text: string) => void): Answer | undefined {
  const { computername, printers } = desktop
  if (event === 'search_printer') return { event: 'search_printer_reply', message: { computername, printers } }
  if (event !== 'webprint_bill') return undefined

  const reply = (type: string, message: string) => ({ event: 'webprint_bill_reply', message: { type, message } })
  const { printurl, printtitle, printername } = message
  const link = URL.canParse(text(printurl)) ? new URL(text(printurl)) : undefined
  const token = link?.searchParams.get('accesstoken') ?? ''
  if (!link || state.printtasks.get(token)?.session.company.profileid !== profileid) return reply('error', '打印失败：找不到打印内容')
  if (!printers.includes(text(printername))) return reply('error', `打印失败：没有打印机“${text(printername)}”`)
  // The link may hold a session, which must not be logged.
  say(`${computername} printed "${text(printtitle)}" on ${text(printername)}: ${link.origin}${link.pathname}?accesstoken=${token}`)
  return reply('success', `已在“${text(printername)}”上打印`)
}
