import { findPlugin, provideWebPlugin } from './plugins'

interface PhonePlugin {
  /** Calls back with whether the call could be placed. */
  call(number: string, callback: (placed: boolean) => void): void
}

provideWebPlugin('phone', {
  call(number, callback) {
    const digits = number.replace(/[^\d+]/g, '')
    if (digits) location.assign(`tel:${digits}`)
    callback(digits !== '')
  },
} satisfies PhonePlugin)

/** Calls a number. False when no call could be placed. */
export function callPhone(number: string): Promise<boolean> {
  return new Promise(resolve => findPlugin<PhonePlugin>('phone')!.call(number, resolve))
}
