import type { Plugin } from 'vite'

/**
 * Chromium compiles the entry script while it loads, instead of each function at its first call on the page's own
 * thread. For other browsers the line is a comment. The scripts of later pages go without it: there it would only
 * cost time.
 */
export function compileWhileLoading(): Plugin {
  return {
    name: 'compile-while-loading',
    apply: 'build',
    generateBundle: {
      // "post" runs this after all other plugins: the line has to be the very first one.
      order: 'post',
      handler(_, bundle) {
        for (const file of Object.values(bundle)) {
          if (file.type === 'chunk' && file.isEntry) file.code = `//# allFunctionsCalledOnLoad\n${file.code}`
        }
      },
    },
  }
}
