import { explainMissingPage } from '@/platform/version'
import { ApiResult } from '@/services/ApiResult'

/** Loads the code for printing and sharing, which is not part of the app's start. */
export async function loadPrinting() {
  try {
    return await import('./printing')
  }
  catch {
    void explainMissingPage()
    throw new ApiResult('error', '', undefined, '', true)
  }
}
