import { showModal, showToast } from './feedback'

/** Whether the server has a newer build: then its start page names another script than the running one. */
async function isReplaced(): Promise<boolean> {
  const own = document.querySelector<HTMLScriptElement>('script[type="module"][src]')
  try {
    const page = await fetch('./', { cache: 'no-store' })
    return page.ok && own !== null && !(await page.text()).includes(own.getAttribute('src')!)
  }
  catch {
    return false
  }
}

/**
 * Tells why a page could not be fetched. If a newer version has replaced the files, only a reload helps. The app
 * offers it, because on the home screen it has no reload button, and asks, because input may be unsaved.
 */
export async function explainMissingPage() {
  if (!await isReplaced()) return showToast('网络错误')
  const answer = await showModal({
    title: '系统已更新',
    content: '重新打开后才能继续，未保存的内容不会保留。',
    confirmText: '重新打开',
    cancelText: '稍后',
  })
  if (answer !== 'cancel') location.reload()
}

/** Reloads the app if the server has a newer version; otherwise a reload would only bring this one back. */
export async function startNewerFiles() {
  if (await isReplaced()) location.reload()
  else showToast('新版本正在发布，请稍后再试')
}
