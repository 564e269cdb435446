import { explainMissingPage } from '@/platform/version'
import { ApiResult } from '@/services/ApiResult'

/** Fetches what prints and shares: it is not needed before somebody does. */
export async function loadPrinting() {
  try {
    return await import('./printing')
  }
  catch {
    void explainMissingPage()
    throw new ApiResult('error', '', undefined, '', true)
  }
}
