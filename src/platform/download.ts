import { urlOf } from './http'
import { provideWebPlugin } from './plugins'

export interface DownloadPlugin {
  downLoadApp(address: string): void
}

/** The schemes of web addresses, and those by which iOS opens its store or installs a company's own app. */
const schemes = ['https:', 'http:', 'itms-apps:', 'itms-services:']

provideWebPlugin('down', {
  // The system installs the package. It replaces an app only by one that is signed with the same key.
  downLoadApp(address) {
    // The address comes from a file on a server: it must not be able to run a script here.
    if (schemes.includes(urlOf(address)?.protocol ?? '')) location.assign(address)
  },
} satisfies DownloadPlugin)
