import { reactive } from 'vue'
import { type PageEntry, pageStack, topPage } from './pageStack'

/**
 * Toast and loading indicator are one thing on the screen: whichever came last shows.
 * Both stand above all pages and outlive the page that raised them.
 */
interface Notice {
  kind: 'none' | 'toast' | 'loading'
  text: string
  /** Keeps taps from the page: under an indicator as long as it shows, under a message for a moment. */
  mask: boolean
  /** Stands near the top, where the middle of the page has to be read next. */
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
  /** The page that asks, by its id. */
  readonly page?: number
  /** A prompt has an input; an ordinary question has none. */
  input?: string
  answer: (answer: DialogAnswer) => void
}

export const feedback = reactive({
  notice: { kind: 'none', text: '', mask: false } as Notice,
  /** Dialogs wait for one another: the first shows. */
  dialogs: [] as Dialog[],
})

let asked = 0

/** A message without a text would only be a grey spot: nothing shows then. */
export function showToast(text: string | undefined, { mask = false, high = false } = {}) {
  if (text) feedback.notice = { kind: 'toast', text, mask, high }
}

export function showLoading(text = '', { mask = true } = {}) {
  feedback.notice = { kind: 'loading', text, mask }
}

/** Ends the indicator only: a message that took its place stays for its time. */
export function hideLoading() {
  if (feedback.notice.kind === 'loading') endNotice()
}

/** The message before is over: a dialog opens, or an action begins that has its own to tell. */
export function hideToast() {
  if (feedback.notice.kind === 'toast') endNotice()
}

export function endNotice() {
  feedback.notice = { kind: 'none', text: '', mask: false }
}

/** A page that was left has no more to ask: nobody would know what the question is about. */
function ask(options: DialogOptions, page = topPage(), input?: string): Promise<{ answer: DialogAnswer, input: string }> {
  if (page && !pageStack.pages.includes(page) && !pageStack.tabs.includes(page)) return Promise.resolve({ answer: 'cancel', input: '' })
  // Whatever shows would lie over the question.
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

/** The question is one of the page on display, unless another asks, and ends with its page. */
export async function showModal(options: DialogOptions, page?: PageEntry): Promise<DialogAnswer> {
  return (await ask(options, page)).answer
}

/** The typed text without surrounding blanks, or nothing when the operator declined. */
export async function showPrompt(message: string, page?: PageEntry): Promise<string | undefined> {
  const { answer, input } = await ask({ title: message }, page, '')
  return answer === 'confirm' ? input.trim() : undefined
}

/** The back key answers an open question with no. */
export function cancelDialog(): boolean {
  const dialog = feedback.dialogs[0]
  dialog?.answer('cancel')
  return dialog !== undefined
}

/** Covered or closed, a page takes its questions along: they are answered with no. */
export function endQuestions({ id }: PageEntry) {
  for (const dialog of feedback.dialogs.filter(({ page }) => page === id)) dialog.answer('cancel')
}

/** A lost session takes its open questions along. */
export function clearDialogs() {
  while (cancelDialog());
}

/** Whoever waits for an answer to a question that can't be drawn must not wait for ever. */
export function feedbackFailed() {
  for (const dialog of [...feedback.dialogs]) dialog.answer('failed')
}
