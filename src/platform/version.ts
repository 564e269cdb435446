import { showModal, showToast } from './feedback'

/** The server's own page names the files of the newest build: other ones than ours since it came. */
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
 * A page could not be fetched. Where a newer version has replaced the files, only a fresh start helps;
 * the home screen's app has no button for it, and the operator may have to finish something first.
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

/** Takes the version that the server has by now. Without a newer one a fresh start would only bring this one back. */
export async function startNewerFiles() {
  if (await isReplaced()) location.reload()
  else showToast('新版本正在发布，请稍后再试')
}
