/*
 * Compares the published version with the running one, asks the operator, and after a yes opens
 * the package or, without an address, looks for newer files.
 */
import { showModal } from '@/platform/feedback'
import { writeStored } from '@/platform/storage'
import { getPlatform } from '@/platform/system'
import { startNewerFiles } from '@/platform/version'
import { Request } from '@/services/request'
import { tools, type VersionRecord } from './tools'

/** Offers the published version. False if the running one is as new. */
export function offerUpdate({ verName, apkPath, iosDownloadUrl }: VersionRecord): boolean {
  // The negation matters: a comparison with NaN is false, so a version such as "beta" ends here as
  // not newer.
  if (!(tools.getVersionNumber(Request.appVersion) < tools.getVersionNumber(verName))) return false
  writeStored('update_status', true)
  void showModal({ title: '版本检查', content: `当前最新版本为${verName}，是否升级?` }).then((answer) => {
    if (answer !== 'confirm') return
    const address = getPlatform() === 'android' ? apkPath : iosDownloadUrl
    if (address) tools.doUpdateApp(address)
    else void startNewerFiles()
  })
  // Tells that the question was asked; the answer comes later.
  return true
}
