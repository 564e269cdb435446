import { reactive } from 'vue'
import { type PageEntry, pageStack, topPage } from './pageStack'

/**
 * The toast or the loading indicator: only the latest of both shows. It stands above all pages, and stays
 * when the page that showed it closes.
 */
interface Notice {
  kind: 'none' | 'toast' | 'loading'
  text: string
  /** Blocks taps on the page: under a loading indicator as long as it shows, under a toast for a moment. */
  mask: boolean
  /** Shows near the top, so that the operator can read the middle of the page meanwhile. */
  high?: boolean
}

export interface DialogOptions {
  title?: string
  content?: string
  confirmText?: string
  cancelText?: string
  showCancel?: boolean
}

type DialogAnswer = 'confirm' | 'cancel' | 'failed'

interface Dialog extends Required<DialogOptions> {
  readonly id: number
  /** The id of the page that asks. */
  readonly page?: number
  /** The text typed into a prompt; an ordinary question has none. */
  input?: string
  answer: (answer: DialogAnswer) => void
}

export const feedback = reactive({
  notice: { kind: 'none', text: '', mask: false } as Notice,
  /** The open questions. Only the first one shows, the others wait. */
  dialogs: [] as Dialog[],
})

let asked = 0

/** Shows nothing when there is no text: the toast would only be a grey spot. */
export function showToast(text: string | undefined, { mask = false, high = false } = {}) {
  if (text) feedback.notice = { kind: 'toast', text, mask, high }
}

export function showLoading(text = '', { mask = true } = {}) {
  feedback.notice = { kind: 'loading', text, mask }
}

/** Hides the loading indicator only. A toast that has taken its place stays for its time. */
export function hideLoading() {
  if (feedback.notice.kind === 'loading') endNotice()
}

/** Ends the last message early, when a dialog opens or an action begins that may have a message of its own. */
export function hideToast() {
  if (feedback.notice.kind === 'toast') endNotice()
}

export function endNotice() {
  feedback.notice = { kind: 'none', text: '', mask: false }
}

/** A question of a closed page doesn't show, and counts as cancelled: the operator wouldn't know what it is about. */
function ask(options: DialogOptions, page = topPage(), input?: string): Promise<{ answer: DialogAnswer, input: string }> {
  if (page && !pageStack.pages.includes(page) && !pageStack.tabs.includes(page)) return Promise.resolve({ answer: 'cancel', input: '' })
  // A toast or a loading indicator would cover the question.
  endNotice()
  return new Promise((resolve) => {
    const dialog: Dialog = reactive({
      title: '',
      content: '',
      confirmText: '确定',
      cancelText: '取消',
      showCancel: true,
      ...options,
      id: ++asked,
      page: page?.id,
      input,
      answer(answer: DialogAnswer) {
        const at = feedback.dialogs.indexOf(dialog)
        if (at < 0) return
        feedback.dialogs.splice(at, 1)
        resolve({ answer, input: dialog.input ?? '' })
      },
    })
    feedback.dialogs.push(dialog)
  })
}

/** Asks a question for `page`, else for the page on display. It is cancelled when that page is covered or closes. */
export async function showModal(options: DialogOptions, page?: PageEntry): Promise<DialogAnswer> {
  return (await ask(options, page)).answer
}

/** Asks for a text. Gives it without surrounding blanks, or nothing when the operator cancelled. */
export async function showPrompt(message: string, page?: PageEntry): Promise<string | undefined> {
  const { answer, input } = await ask({ title: message }, page, '')
  return answer === 'confirm' ? input.trim() : undefined
}

/** Cancels the question on display. False when there is none. */
export function cancelDialog(): boolean {
  const dialog = feedback.dialogs[0]
  dialog?.answer('cancel')
  return dialog !== undefined
}

/** Cancels the questions of a page that is covered or closes. */
export function endQuestions({ id }: PageEntry) {
  for (const dialog of feedback.dialogs.filter(({ page }) => page === id)) dialog.answer('cancel')
}

export function clearDialogs() {
  while (cancelDialog());
}

/** Questions can't be drawn: answers the open ones, so that no action waits for ever. */
export function feedbackFailed() {
  for (const dialog of [...feedback.dialogs]) dialog.answer('failed')
}
