import type { Plugin } from 'vite'

/**
 * Chromium compiles the entry script while it loads, instead of each function at its first call on the page's own
 * thread. Others take the line for a comment. On the scripts of later pages it would only cost time.
 */
export function compileWhileLoading(): Plugin {
  return {
    name: 'compile-while-loading',
    apply: 'build',
    generateBundle: {
      // It has to be the very first line: after whatever else writes there.
      order: 'post',
      handler(_, bundle) {
        for (const file of Object.values(bundle)) {
          if (file.type === 'chunk' && file.isEntry) file.code = `//# allFunctionsCalledOnLoad\n${file.code}`
        }
      },
    },
  }
}
